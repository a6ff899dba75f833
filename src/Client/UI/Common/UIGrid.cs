namespace UI;

/// <summary>Fills a layout with copies of its item.</summary>
[Later("Common widgets")]
public class UIGrid : Component;
