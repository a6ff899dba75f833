namespace UI;

/// <summary>Fills a layout with copies of its item.</summary>
[Later("Widgets")]
public class UIGrid : Component;
