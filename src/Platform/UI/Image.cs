namespace Platform;

public class Image : Graphic
{
    public Picture? Picture { get; set; }
    /// <summary>Fill 0..1; the template says in which way.</summary>
    public float Fill { get; set; }
    public void SetNativeSize() { }
}

public class RawImage : Graphic
{
    public Texture? Texture { get; set; }
    public Rect Uv { get; set; }
    public void SetNativeSize() { }
}

/// <summary>Draws nothing, is hit.</summary>
public class HitArea : Graphic;
