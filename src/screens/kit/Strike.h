#pragma once
class UIView;

// Shows a native view at `from` times its size. After `delay` seconds it drops to its normal size.
void land(UIView& view, double delay, double from);
// The same, but the view is invisible until it drops.
void strike(UIView& view, double delay, double from = 1.5);
