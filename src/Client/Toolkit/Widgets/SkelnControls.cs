namespace Skeln.UI;

// The game's own names for components, which templates can use.

[Tag("raw")]
public class SkelnRawImage : RawImage;

[Tag("toggle")]
public class SkelnToggle : Toggle;

public sealed class SkelnButton : Button;

public sealed class SkelnScrollBar : ScrollBar;

public sealed class SkelnMask : ShapeMask;

public sealed class SkelnRectMask2D : BoxMask;

public sealed class SkelnEmpty4Raycast : HitArea;

public sealed class SkelnTextMeshProUGUI : SkelnText;
