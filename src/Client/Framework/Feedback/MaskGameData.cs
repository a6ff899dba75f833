namespace Game.Data;

/// <summary>Questions for which the player has ticked "Don't ask again". Kept until the client exits, even after a logout.</summary>
public sealed class MaskGameData : Ins<MaskGameData>
{
    /// <summary>Whether "Don't ask again" was ticked, by <see cref="OpenSecondEnum"/>.</summary>
    public Dictionary<int, bool> SecondConfirm { get; } = [];
}
