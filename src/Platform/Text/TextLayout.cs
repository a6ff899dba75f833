using System.Numerics;

namespace Platform;

public sealed class TextLayout
{
    public Vector2 Size => default;
    /// <summary>Fit the room.</summary>
    public int VisibleCount => default;
    public ReadOnlySpan<CharacterBox> Characters => default;
}

public readonly record struct CharacterBox(int Index, int Line, Rect Box, float Advance);
