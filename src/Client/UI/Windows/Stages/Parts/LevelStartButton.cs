using FormationGameData = Dizi.Game.Data.FormationGameData;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/Battle/Confirm")] LevelStartButton startButton;

    /// <summary>Blocks the start of the fight long enough for drawn soldiers to land.</summary>
    public void SetLockBtnStartGameWar() => startButton.Lock();
}

/// <summary>The start button, and the conditions that can prevent a fight.</summary>
public sealed class LevelStartButton(SceneObject root) : LevelPart(root)
{
    const float LockSeconds = 1.8f;

    float lockedUntil;

    /// <summary>Whether the fight could start. Ignores the castle's level.</summary>
    public bool IsReady => !IsLocked && !Battle.IsInBattle && Level.CanStart;

    public bool IsCastleTooLow => !IsSpecial && LevelGameData.I.IsCityTooLow;

    bool IsLocked => Clock.Time < lockedUntil || FormationGameData.IsBoardPending;

    public void Lock() => lockedUntil = Clock.Time + LockSeconds;

    public void ShowRequiredCastle() => PopupManager.I.ShowDialog<UILevelLimit>(new UILevelLimit.CreateData { level = Stage });

    protected override void OnLoad()
    {
        var locked = new Reason("", () => BoardFeedback.ShowRefusal(rootObj.Transform));
        rootObj.OnClick(Start, unless: () => IsLocked ? locked : null);
    }

    void Start()
    {
        // The celebration of a merge would cover the fight. Its window may also exist while it is hidden.
        bool isCelebrating = WndMgr.Get<UISoldierMaxUpgrade>() is { Showed: true };
        if (!isCelebrating && !Window.TryCelebrateMerge()) Window.StartGameWar();
    }
}
