namespace Dizi;

/// <summary>Decides by the jump table whether a screen may be entered. The caller then changes the screen itself.</summary>
public sealed class ClientJumpMgr : Ins<ClientJumpMgr>
{
    /// <summary>A higher opening level closes a jump for everybody.</summary>
    const int HighestOpenLevel = 100;

    /// <summary>A closed jump tells the player why; one without a row is refused.</summary>
    public bool Jump(int jumpId) => CH<CJump>.I(jumpId) is { } row && CheckJump(row);

    public bool CheckJump(CJump row)
    {
        if (row.PlayerLevel < 0) D.Error("配置表不允许配置开放等级小于0");
        if (row.PlayerLevel > HighestOpenLevel)
            UIHelper.PopTips(new UIPopTipsData { content = LocalizationMgr.Get(row.HintsDesc) });
        return CheckLevel(row);
    }

    public static bool CheckLevel(CJump row) => row.PlayerLevel is >= 0 and <= HighestOpenLevel;

    /// <summary>Whether the jump leads to a screen that the client knows.</summary>
    public bool GetNotify(int jumpId) => CH<CJump>.I(jumpId)?.JumpTarget is "Hero" or "Shop";
}
