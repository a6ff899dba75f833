namespace Platform;

/// <summary>Clips children to the alpha of the image.</summary>
public class ShapeMask : Component;

/// <summary>Clips children to the rectangle.</summary>
public class BoxMask : Component;
