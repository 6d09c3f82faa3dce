#pragma once
class UIView;

// Shows a native view at `from` times its size, until it falls into its place after so many seconds.
void land(UIView& view, double delay, double from);
// The same, unseen until it falls.
void strike(UIView& view, double delay, double from = 1.5);
