namespace UI;

/// <summary>The references of the main screen's template.</summary>
[Later("Hud")]
public class UIMain : UIWidget;
