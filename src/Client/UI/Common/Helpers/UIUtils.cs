namespace Game.Utils;

public static partial class UIUtils
{
    /// <summary>The width of a text on one line, in the label's font and size.</summary>
    public static int CalculateLengthOfText(Text text, string textContent) =>
        (int)MathF.Ceiling(text.Measure(textContent, Vector2.Zero).Size.X);
}
