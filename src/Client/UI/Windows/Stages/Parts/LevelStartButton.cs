using FormationGameData = Dizi.Game.Data.FormationGameData;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/Battle/Confirm")] LevelStartButton startButton;

    /// <summary>Holds the fight back until a drawn soldier has landed.</summary>
    public void SetLockBtnStartGameWar() => startButton.Lock();
}

/// <summary>The start button, and what may keep a fight from starting.</summary>
public sealed class LevelStartButton(SceneObject root) : LevelPart(root)
{
    const float LockSeconds = 1.8f;

    float lockedUntil;

    /// <summary>The fight could begin, but for the castle.</summary>
    public bool IsReady => !IsLocked && !Battle.IsInBattle && Level.CanStart;

    public bool IsCastleTooLow => !IsSpecial && LevelGameData.I.IsCityTooLow;

    bool IsLocked => Clock.Time < lockedUntil || FormationGameData.IsBoardAwaited;

    public void Lock() => lockedUntil = Clock.Time + LockSeconds;

    public void ShowNeededCastle() => PopupManager.I.ShowDialog<UILevelLimit>(new UILevelLimit.CreateData { level = Stage });

    protected override void OnLoad()
    {
        var locked = new Reason("", () => BoardFeedback.Refuse(rootObj.Transform));
        rootObj.OnClick(Start, unless: () => IsLocked ? locked : null);
    }

    void Start()
    {
        // It may have begun while the button was held, and would cover the fight. Until it has loaded nobody sees it.
        bool isCelebrating = WndMgr.Get<UISoldierMaxUpgrade>() is { Showed: true };
        if (!isCelebrating && !Window.CelebratesFirst()) Window.StartGameWar();
    }
}
