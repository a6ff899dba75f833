using System.Numerics;

namespace Platform;

public class Text : Graphic
{
    /// <summary>Layout and drawing read it through this property.</summary>
    public virtual string Value { get; set; } = "";
    public Font Font { get; set; } = null!;
    public int FontSize { get; set; }
    public TextAlign Align { get; set; }
    public float LineSpacing { get; set; }
    /// <summary>Lines below the rectangle aren't drawn.</summary>
    public bool Wrap { get; set; }
    public bool Truncate { get; set; }
    public bool BestFit { get; set; }
    /// <summary>&lt;color&gt; &lt;size&gt; &lt;b&gt; &lt;i&gt;, and &lt;quad&gt; for an empty box.</summary>
    public bool Tags { get; set; }
    /// <summary>At once, nothing is drawn.</summary>
    public virtual float PreferredWidth => default;
    public virtual float PreferredHeight => default;
    /// <summary>In the style of this text; 0 = no limit.</summary>
    public TextLayout Measure(string value, Vector2 room) => null!;
}

public enum TextAlign { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight }
