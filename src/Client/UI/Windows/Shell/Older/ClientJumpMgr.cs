namespace Dizi;

/// <summary>Checks the jump table to determine whether a screen can be opened. The caller then opens it.</summary>
public sealed class ClientJumpMgr : Ins<ClientJumpMgr>
{
    /// <summary>Jumps that require a higher level are disabled for everyone.</summary>
    const int MaxOpenLevel = 100;

    /// <summary>Whether the jump is allowed. If it is locked, tells the player why. Jumps without a table row are refused.</summary>
    public bool Jump(int jumpId) => CH<CJump>.I(jumpId) is { } row && CheckJump(row);

    public bool CheckJump(CJump row)
    {
        if (row.PlayerLevel < 0) D.Error("配置表不允许配置开放等级小于0");
        if (row.PlayerLevel > MaxOpenLevel)
            UIHelper.PopTips(new UIPopTipsData { content = LocalizationMgr.Get(row.HintsDesc) });
        return CheckLevel(row);
    }

    public static bool CheckLevel(CJump row) => row.PlayerLevel is >= 0 and <= MaxOpenLevel;

    /// <summary>Whether the jump leads to the heroes or the shop.</summary>
    public bool GetNotify(int jumpId) => CH<CJump>.I(jumpId)?.JumpTarget is "Hero" or "Shop";
}
