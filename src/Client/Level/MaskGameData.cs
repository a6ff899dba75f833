namespace Game.Data;

[Later("Level")]
public sealed class MaskGameData
{
    /// <summary>The answers to "Don't ask again", by <see cref="OpenSecondEnum"/>.</summary>
    public Dictionary<int, bool> SecondConfirm { get; } = [];
}
