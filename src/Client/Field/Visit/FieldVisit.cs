using Game.Sprite.Fight;
using UI.UnlockTips;

namespace Game.Level;

/// <summary>
/// A visit to the field: from an accepted offer until the server has told the player's stage anew. The stages are the road; this is a
/// detour of a few minutes, and nothing that happens here moves them.
/// </summary>
public sealed class FieldVisit : SessionIns<FieldVisit>
{
    /// <summary>Each fifth of them has a boss, which ends the visit.</summary>
    public const int Levels = 5;

    /// <summary>Even a boss on the far end of the road must be seen from head to foot.</summary>
    const float MonsterHeight = 2.6f;

    /// <summary>The stage at which the player was here last.</summary>
    const string LastVisitKey = "FieldLastVisit";

    /// <summary>What a wide screen keeps free: the curtain with the levels, and the menu with its large button.</summary>
    static readonly Vector4 rims = new(0, 170, 0, 246);

    // What must be seen, from the field's middle: its right corners, which the left ones mirror.
    static readonly Vector3 nearCorner = new(4.7f, 0, -6.85f);
    static readonly Vector3 farCorner = new(4.9f, 0, 5.2f);

    /// <summary>The victories of this visit, by level.</summary>
    readonly Dictionary<int, int> victories = [];

    /// <summary>The battle camera's own place, while it looks at the field.</summary>
    (Vector3 Position, Vector3 Euler, float FieldOfView)? usualView;

    public bool IsOn { get; private set; }

    /// <summary>The first level of the visit.</summary>
    public int FirstLevel { get; private set; }

    /// <summary>
    /// Called when the server has agreed, perhaps late. Who has gone elsewhere stays there, and finds the offer at the road again.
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

        TakeCamera();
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
        GiveCameraBack();
        AdEventGameData.I.Dispose();
        AdEventGameMgr.I.ReturnScene();
        LevelGameData.I.LeaveField();
        UnLockGameData.I.ForgetField();
        HideWindows();
    }

    protected override void OnSessionEnd() => GiveCameraBack();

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
        var place = lands.MapComposeInfo.ComposeSoldierArr.LastOrDefault(land => IsNew(UnLockTipsInfo.GetComposeInfo(land.landId + 1)));
        var tower = lands.MapTowerInfo.TowerList.FindLast(land => IsNew(UnLockTipsInfo.GetTowerInfo(land.landId)));
        var news = UnLockGameData.I;
        news.Opened = (TowersAt(stage), tower ?? place, PlacesAt(stage));
        news.AnnounceField(last, stage, hasPlace: place != null, hasTower: tower != null);

        bool IsNew(int opening) => opening > last && opening <= stage;
    }

    static int PlacesAt(int stage) => CH<CR8Opensheet>.I(stage - 1)?.SynthesisPosNum ?? 0;

    /// <summary>1 for each tower that is open.</summary>
    static List<int> TowersAt(int stage) =>
        [.. MapGameData.I.MapTowerInfo.TowerList.Select(tower => stage >= UnLockTipsInfo.GetTowerInfo(tower.landId) ? 1 : 0)];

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

    void TakeCamera()
    {
        if (GameInstance.MainCamera.Alive is not { } camera || MapManager.I.MapInfo_.Alive is not { } field)
            return;

        // The board's controller may still lead the camera, and would turn it back when the window gets another shape.
        Dizi.FightingCamController.I.Dispose();
        usualView = (camera.Transform.LocalPosition, camera.Transform.LocalEuler, camera.FieldOfView);
        camera.Enabled = true;
        float shape = 0;
        Aim();

        // The player may give the window another shape. In between, others shake the camera.
        FrameUpdateMgr.RegisterLateUpdate(this, _ => Aim());

        void Aim()
        {
            if (camera == null || field == null || camera.Aspect == shape) return;

            shape = camera.Aspect;
            camera.Transform.Position = ViewOf(field, camera);
            camera.Transform.Rotation = field.view.Rotation;
        }
    }

    /// <summary>The field's own view; the more room there is beside it, the closer.</summary>
    static Vector3 ViewOf(Map.MapInfo field, Camera camera)
    {
        float room = Dizi.FightFraming.RoomBeside(camera);
        if (room == 0) return field.view.Position;

        var view = new ViewFitting(camera, field.view.Rotation);
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            view.Add(nearCorner with { X = side * nearCorner.X });
            view.Add(farCorner with { X = side * farCorner.X }, new(0, MonsterHeight));
        }

        return Vector3.Lerp(field.view.Position, field.Transform.Position + view.Place(rims), room);
    }

    void GiveCameraBack()
    {
        if (usualView is { } usual && GameInstance.MainCamera.Alive is { } camera)
        {
            camera.Transform.LocalPosition = usual.Position;
            camera.Transform.LocalEuler = usual.Euler;
            camera.FieldOfView = usual.FieldOfView;
            camera.Enabled = false;
        }

        usualView = null;
        FrameUpdateMgr.UnregisterLateUpdate(this);
    }
}
