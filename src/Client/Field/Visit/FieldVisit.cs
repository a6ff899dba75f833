using Game.Sprite.Fight;

namespace Game.Level;

/// <summary>
/// A visit to the merge field, which starts when an offer has been accepted. It doesn't affect the player's progress through the stages.
/// </summary>
public sealed class FieldVisit : SessionIns<FieldVisit>
{
    /// <summary>Number of levels per visit. The last one has a boss, whose defeat ends the visit.</summary>
    public const int Levels = 5;

    /// <summary>Key of the player's stage at the last visit.</summary>
    const string LastVisitKey = "FieldLastVisit";

    /// <summary>Number of victories during this visit, by level.</summary>
    readonly Dictionary<int, int> victories = [];

    readonly FieldCamera camera = new();

    public bool IsOn { get; private set; }

    public int FirstLevel { get; private set; }

    /// <summary>
    /// Called when the server has accepted the visit. If the player has left the chapter in the meantime, the visit is cancelled and
    /// offered there again.
    /// </summary>
    public void Enter()
    {
        if (WndMgr.IsUIShow<UIGameChapter>())
        {
            Begin();
            return;
        }

        AdEventGameData.I.Dispose();
        NotifyLeft();
    }

    public void Begin()
    {
        if (IsOn) return;

        IsOn = true;
        victories.Clear();

        int stage = LevelGameData.I.CurrGameLevel;
        FirstLevel = CR8Stage.FirstOfVisit(stage);
        LevelGameData.I.EnterField(FirstLevel);
        RandomGameData.I.ResetSeeds(FirstLevel);

        // The nest recovers on the server, and the client's own count may lag behind.
        MessageMgr.Send(new GetEggReq());

        MapManager.I.LoadField();
        int last = UpdateLastVisit(stage);
        OpenLands(last);
        GameLevelManager.I.Init(FirstLevel);
        MapManager.I.Operation!.isFirstGameTime = true;

        camera.Take();
        ShowWindows();
        AnnounceNewLands(last, stage);
    }

    public void OnVictory(int level) => victories[level] = victories.GetValueOrDefault(level) + 1;

    /// <summary>Whether killing monsters of that level still gives gold.</summary>
    public bool GivesGold(int level) => victories.GetValueOrDefault(level) < CR8Stage.PaidVictories;

    /// <summary>Asks the player whether to leave the field. If they confirm, ends the visit and runs the action.</summary>
    public void ConfirmLeave(Action then)
    {
        UIHelper.OpenConfirmPop(
            LeaveAndContinue, title: LocalizationMgr.Get("Field_leave_title"), content: LocalizationMgr.Get("Field_leave_text"));

        void LeaveAndContinue()
        {
            Leave();
            then();
        }
    }

    /// <summary>Runs an action outside of the field, such as opening a city window. During a visit, the player must confirm it.</summary>
    public void RunAfterLeaving(Action then)
    {
        if (IsOn)
            ConfirmLeave(then);
        else
            then();
    }

    /// <summary>Ends the visit and requests the player's state from the server. A level in progress isn't reported.</summary>
    public void Leave()
    {
        if (!IsOn) return;

        End();
        NotifyLeft();
    }

    /// <summary>Ends the visit without notifying the server. Unloads the field, and restores the camera and the main screen.</summary>
    public void End()
    {
        if (!IsOn) return;

        IsOn = false;
        FightManager.I.ResetLevel();
        GameLevelManager.I.Dispose();
        MapManager.I.UnloadField();
        camera.RestoreCamera();
        AdEventGameData.I.Dispose();
        AdEventGameMgr.I.RestoreScene();
        LevelGameData.I.LeaveField();
        UnLockGameData.I.ClearFieldNews();
        HideWindows();
    }

    protected override void OnSessionEnd() => camera.RestoreCamera();

    /// <summary>Notifies the server that the player has left, and requests the current offers.</summary>
    static void NotifyLeft()
    {
        LAdventure.I.ResetStage();
        MessageMgr.Send(new AdEventReq());
    }

    /// <summary>
    /// Returns the stage at the last visit and saves the current one. On the first visit both are the same, so that nothing is announced.
    /// </summary>
    static int UpdateLastVisit(int stage)
    {
        int last = GamePlayerPrefs.GetIntByRole(LastVisitKey, stage);
        GamePlayerPrefs.SetByRole(LastVisitKey, stage);
        return Math.Min(last, stage);
    }

    /// <summary>Unlocks the plots for that stage.</summary>
    static void OpenLands(int stage)
    {
        var lands = MapGameData.I;
        lands.MapComposeInfo.SetComposeUnlockData(MergeSlotsAt(stage));
        lands.MapTowerInfo.SetTowerUnlockData(TowersAt(stage), useAnim: false);
    }

    /// <summary>Announces the plots and features unlocked since the last visit. The plots only open once they are announced.</summary>
    static void AnnounceNewLands(int last, int stage)
    {
        if (last == stage) return;

        var lands = MapGameData.I;
        var place = lands.MapComposeInfo.ComposeSoldierArr.LastOrDefault(IsNew);
        var tower = lands.MapTowerInfo.TowerList.FindLast(IsNew);
        UnLockGameData.I.AnnounceField(last, stage, new(TowersAt(stage), MergeSlotsAt(stage), tower, place));

        bool IsNew(MapLandInfo land)
        {
            int opening = LandUnlocks.StageOf(land.landType, land.landId);
            return opening > last && opening <= stage;
        }
    }

    static int MergeSlotsAt(int stage) => CH<CR8Opensheet>.I(stage - 1)?.SynthesisPosNum ?? 0;

    /// <summary>1 for each tower that is open.</summary>
    static List<int> TowersAt(int stage) =>
        [.. MapGameData.I.MapTowerInfo.TowerList.Select(tower => stage >= LandUnlocks.GetTowerInfo(tower.landId) ? 1 : 0)];

    static void ShowWindows()
    {
        WndMgr.Hide<UIUnionInviteTips>();
        WndMgr.Show<HurtFlyText>();
        WndMgr.Get<Dizi.UI.UILevelBlood>()?.Show();
        UIMainPopup.I?.ShowField(true);
    }

    static void HideWindows()
    {
        WndMgr.Hide<HurtFlyText>();
        WndMgr.Get<Dizi.UI.UILevelBlood>()?.Hide();
        RedCurtains.I.SetDanger(Danger.Boss, isActive: false);
        PopupManager.I.ClearPanel<UIAdEventPop>();
        AdEventGameMgr.I.SetPendingOffer(0);
        UIMainPopup.I?.ShowField(false);
    }
}
