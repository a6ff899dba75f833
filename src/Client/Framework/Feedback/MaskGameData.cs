namespace Game.Data;

/// <summary>The questions that the player doesn't want to be asked again while the client runs, a logout included.</summary>
public sealed class MaskGameData : Ins<MaskGameData>
{
    /// <summary>The answers to "Don't ask again", by <see cref="OpenSecondEnum"/>.</summary>
    public Dictionary<int, bool> SecondConfirm { get; } = [];
}
