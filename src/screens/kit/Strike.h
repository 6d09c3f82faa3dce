#pragma once
class UIView;

// Has a native view fall into its place at a stroke, from `from` times its size, after so many seconds.
void strike(UIView& view, double delay, double from = 1.5);
