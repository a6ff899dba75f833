namespace Platform;

/// <summary>Clips the children to the shape of the image on the same object.</summary>
public class ShapeMask : Component;

/// <summary>Clips the children to the rectangle.</summary>
public class BoxMask : Component;
