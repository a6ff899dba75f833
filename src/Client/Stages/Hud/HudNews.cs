using static UI.UnLockType;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/FlyRoot")] public HudNews News;
}

/// <summary>What has just opened: a panel for each, and then its picture on the way to its place.</summary>
public sealed class HudNews(SceneObject root) : HudPart(root)
{
    const float Swell = 1.2f;
    const float SwellSeconds = .36f;
    const float ShrinkSeconds = .16f;

    bool hasCastleRisen;

    /// <summary>A second ago there was already news, and room for it.</summary>
    bool wasDue;

    /// <summary>
    /// Called when a panel has closed: its picture flies to its place. What belongs to the field flies there only as the last news.
    /// </summary>
    /// <param name="path">Below "content"; null where nothing on the main screen belongs to it.</param>
    public void Send(UnLockType type, SceneObject? picture, string? path)
    {
        var news = UnLockGameData.I;
        bool isMoreToCome = news.EndNews(type);
        switch (type)
        {
            case Tower when isMoreToCome:
                news.UpdateTower();
                break;
            case Tower:
                news.FlyTower();
                break;
            case Compose when isMoreToCome:
                news.UpdateCompose();
                break;
            case Compose:
                news.FlyCompose();
                break;
            default:
                if (path != null && picture.Alive is { } flying) Fly(type, flying, path);
                break;
        }
    }

    /// <summary>
    /// Shows one piece of news after the other, each as soon as nothing else has been in the way for a second: a prize may take some frames
    /// to open.
    /// </summary>
    public override void OnSecond()
    {
        if (hasCastleRisen) UnLockGameData.I.AnnounceCastle();
        hasCastleRisen = false;

        bool isDue = UnLockGameData.I.HasNews && HasRoomForNews();
        if (isDue && wasDue) UnLockGameData.I.ShowUnlcok();
        wasDue = isDue;
    }

    public override void OnTab() => Hud.Parts.OfType<MenuTab>().FirstOrDefault(tab => tab.Key == Tab)?.ShowFound();

    bool HasRoomForNews()
    {
        // The result of a fight may still wait for a player who comes back from another tab.
        bool isOnRoad = Tab == TRAIN && !Dizi.Game.Sprite.Fight.SceneBattleManager.I.IsInBattle;

        // Under the player's finger news would lie over what his click is about to open.
        bool isPressed = Input.PointerHeld || Input.PointerUp;
        return isOnRoad && !isPressed && UIHelper.IsMainScreenFree;
    }

    void Fly(UnLockType type, SceneObject picture, string path)
    {
        // The menu lies over all else, so what flies there has to fly on the menu.
        var sheet = IsTab(path) ? Hud.Menu.rootObj : rootObj;
        var goal = Hud.Content.rootObj.Child(path).Transform.Position;
        UIHelper.FlyNoPool_line(picture, sheet.Transform, picture.Transform.Position, goal, () => Arrive(type, path));
    }

    void Arrive(UnLockType type, string path)
    {
        if (UIMainPopup.I != Hud) return;

        if (IsTab(path))
            ShowUnlocked(Hud.Parts.OfType<MenuTab>().First(tab => path.EndsWith(tab.Key)));
        else if (type == chat)
            Hud.Chat.SetChatBtnState(true);
        else if (type is commpose or skinLevel)
            Unfold();

        GuideConfig.DoTriigerGuide(TriggerGuideEnum.Unlock, (int)type);
    }

    static bool IsTab(string path) => path.StartsWith("MenuRoot");

    /// <summary>Opens the tab, and lets its icon swell once.</summary>
    static void ShowUnlocked(MenuTab tab)
    {
        var icon = tab.ShowUnlocked().Transform;
        Tween.Chain(
            Tween.Scale(icon, new Vector3(Swell), SwellSeconds),
            Tween.Scale(icon, Vector3.One, ShrinkSeconds));
    }

    void Unfold()
    {
        Hud.showSingle = false;
        Hud.RefreshBtns();
    }

    /// <summary>A player who goes from fight to fight is led to a tab before its news has found a moment.</summary>
    [PopupEvent(TEventType.GuideTargetShown)]
    void OnPointedAt(SceneObject target) => Hud.Parts.OfType<MenuTab>().FirstOrDefault(tab => tab.rootObj == target)?.ShowFound();

    [PopupEvent(TEventType.MainCitySkillLevelUp)]
    void OnCastleRisen() => hasCastleRisen = true;

    [PopupEvent(TEventType.ShowUnLockPanel)]
    void ShowUnLockPanel(UnLockType type)
    {
        PopupManager.I.ShowPanel<UnLockPanel>(new UIUnlockPanelData { type = type });
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_UI_UNLOCK);
    }

    [PopupEvent(TEventType.FlyTower)]
    void FlyTower(MapLandInfo? land)
    {
        if (land?.landTran.Alive != null) Sheet().FlyTower(land.GetLandPos());
    }

    [PopupEvent(TEventType.FlyCompose)]
    void FlyCompose(int places, MapLandInfo? land)
    {
        if (land?.landTran.Alive != null) Sheet().FlyCompose(land.GetLandPos());
    }

    [PopupEvent(TEventType.ShowLevelTips)]
    void ShowLevelTips() => WndMgr.Show<UILevelTips>();

    [PopupEvent(TEventType.ClickBackBtn)]
    void SayNotNow() => FloatTips.FloatKey("DIZI_30");

    static FlyTowerPanel Sheet() => WndMgr.Show<FlyTowerPanel>();
}
