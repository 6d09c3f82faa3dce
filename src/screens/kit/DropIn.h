#pragma once
class UIView;

// Shows a view at `from` times its size. After `delay` seconds it drops to its normal size.
void dropDown(UIView& view, double delay, double from);
// Like dropDown(), but the view is invisible until it drops.
void dropIn(UIView& view, double delay, double from = 1.5);
