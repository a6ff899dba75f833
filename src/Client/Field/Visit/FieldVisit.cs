using Game.Sprite.Fight;

namespace Game.Level;

/// <summary>
/// A visit to the field: from an accepted offer until the server has told the player's stage anew. The stages are the road; this is a
/// detour of a few minutes, and nothing that happens here moves them.
/// </summary>
public sealed class FieldVisit : SessionIns<FieldVisit>
{
    /// <summary>Each fifth of them has a boss, which ends the visit.</summary>
    public const int Levels = 5;

    /// <summary>The stage at which the player was here last.</summary>
    const string LastVisitKey = "FieldLastVisit";

    /// <summary>The victories of this visit, by level.</summary>
    readonly Dictionary<int, int> victories = [];

    readonly FieldCamera camera = new();

    public bool IsOn { get; private set; }

    /// <summary>The first level of the visit.</summary>
    public int FirstLevel { get; private set; }

    /// <summary>
    /// Called when the server has agreed, perhaps late. A player who has gone elsewhere stays there, and finds the offer at the road again.
    /// </summary>
    public void Enter()
    {
        if (WndMgr.IsUIShow<UIGameChapter>())
        {
            Begin();
            return;
        }

        AdEventGameData.I.Dispose();
        TellLeft();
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

        // The nest's hearts come back by the server's clock, since the client's stands still while the computer sleeps.
        MessageMgr.Send(new GetEggReq());

        MapManager.I.LoadField();
        int last = TakeLastVisit(stage);
        OpenLands(last);
        GameLevelManager.I.Init(FirstLevel);
        MapManager.I.Operation!.isFirstGameTime = true;

        camera.Take();
        ShowWindows();
        TellNews(last, stage);
    }

    public void OnVictory(int level) => victories[level] = victories.GetValueOrDefault(level) + 1;

    /// <summary>Whether the monsters of that level still carry gold.</summary>
    public bool Pays(int level) => victories.GetValueOrDefault(level) < CR8Stage.PaidVictories;

    /// <summary>Asks before the player goes elsewhere.</summary>
    public void AskToLeave(Action then)
    {
        UIHelper.OpenConfirmPop(
            LeaveAndGoOn, title: LocalizationMgr.Get("Field_leave_title"), content: LocalizationMgr.Get("Field_leave_text"));

        void LeaveAndGoOn()
        {
            Leave();
            then();
        }
    }

    /// <summary>Opens something in the city or on the map. During a visit it waits until the player has agreed to leave.</summary>
    public void LeaveFirst(Action then)
    {
        if (IsOn)
            AskToLeave(then);
        else
            then();
    }

    /// <summary>Ends the visit for the player. What has been won is in the reports; the server's answer says how things stand.</summary>
    public void Leave()
    {
        if (!IsOn) return;

        End();
        TellLeft();
    }

    /// <summary>Puts everything back as it was before the visit.</summary>
    public void End()
    {
        if (!IsOn) return;

        IsOn = false;
        FightManager.I.ResetLevel();
        GameLevelManager.I.Dispose();
        MapManager.I.UnloadField();
        camera.GiveBack();
        AdEventGameData.I.Dispose();
        AdEventGameMgr.I.ReturnScene();
        LevelGameData.I.LeaveField();
        UnLockGameData.I.ForgetField();
        HideWindows();
    }

    protected override void OnSessionEnd() => camera.GiveBack();

    /// <summary>Tells the server that the player has left. Whoever has won no level may come again today.</summary>
    static void TellLeft()
    {
        LAdventure.I.ResetStage();
        MessageMgr.Send(new AdEventReq());
    }

    /// <summary>The stage of the last visit. Whoever comes for the first time has enough to look at, and hears no news.</summary>
    static int TakeLastVisit(int stage)
    {
        int last = GamePlayerPrefs.GetIntByRole(LastVisitKey, stage);
        GamePlayerPrefs.SetByRole(LastVisitKey, stage);
        return Math.Min(last, stage);
    }

    /// <summary>Opens the lands as far as that stage allows, by the same tables as the tips over locked ones.</summary>
    static void OpenLands(int stage)
    {
        var lands = MapGameData.I;
        lands.MapComposeInfo.SetComposeUnlockData(PlacesAt(stage));
        lands.MapTowerInfo.SetTowerUnlockData(TowersAt(stage), useAnim: false);
    }

    /// <summary>Announces what has opened since the last visit, and opens it then.</summary>
    static void TellNews(int last, int stage)
    {
        if (last == stage) return;

        var lands = MapGameData.I;
        var place = lands.MapComposeInfo.ComposeSoldierArr.LastOrDefault(IsNew);
        var tower = lands.MapTowerInfo.TowerList.FindLast(IsNew);
        UnLockGameData.I.AnnounceField(last, stage, new(TowersAt(stage), PlacesAt(stage), tower, place));

        bool IsNew(MapLandInfo land)
        {
            int opening = LandOpenings.StageOf(land.landType, land.landId);
            return opening > last && opening <= stage;
        }
    }

    static int PlacesAt(int stage) => CH<CR8Opensheet>.I(stage - 1)?.SynthesisPosNum ?? 0;

    /// <summary>1 for each tower that is open.</summary>
    static List<int> TowersAt(int stage) =>
        [.. MapGameData.I.MapTowerInfo.TowerList.Select(tower => stage >= LandOpenings.GetTowerInfo(tower.landId) ? 1 : 0)];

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
        RedCurtains.I.Warn(Danger.Boss, lasts: false);
        PopupManager.I.ClearPanel<UIAdEventPop>();
        AdEventGameMgr.I.Offer(0);
        UIMainPopup.I?.ShowField(false);
    }
}
