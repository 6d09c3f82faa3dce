#pragma once
// The includes that nearly every screen's source file needs. Headers use forward declarations instead.
#include "content/LT.h"
#include "ui/core/ScreenLayout.h"
#include "ui/core/UIViewManager.h"
#include "ui/widgets/native/UIButton2D.h"
#include "ui/widgets/native/UIImage2D.h"
#include "ui/widgets/native/UIMask2D.h"
#include "ui/widgets/native/UIScrollBar2D.h"
#include "ui/widgets/text/UIText.h"
