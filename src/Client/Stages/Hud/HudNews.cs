using static UI.UnLockType;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/FlyRoot")] public HudNews News;
}

/// <summary>
/// Announces what has just been unlocked. The picture on a panel then flies to its place on the main screen, if it has one.
/// </summary>
public sealed class HudNews(SceneObject root) : HudPart(root)
{
    const float EnlargedScale = 1.2f;
    const float EnlargeSeconds = .36f;
    const float ShrinkSeconds = .16f;

    bool isCastleUpgraded;

    /// <summary>Whether an announcement was already waiting a second ago, with nothing in the way.</summary>
    bool wasDue;

    /// <summary>
    /// Called when a panel has closed. Its picture flies to its place. If more panels follow, a new land of the merge field opens without a
    /// flight.
    /// </summary>
    /// <param name="path">Path below "content"; null if nothing on the main screen belongs to it.</param>
    public void Send(UnLockType type, SceneObject? picture, string? path)
    {
        var news = UnLockGameData.I;
        bool isMoreToCome = news.FinishNews(type);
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
    /// Shows one announcement at a time, once nothing else has been in the way for a second. This leaves enough time for a reward, which
    /// may take a few frames to open.
    /// </summary>
    public override void OnSecond()
    {
        if (isCastleUpgraded) UnLockGameData.I.AnnounceCastle();
        isCastleUpgraded = false;

        bool isDue = UnLockGameData.I.HasNews && CanShowNews();
        if (isDue && wasDue) UnLockGameData.I.ShowUnlcok();
        wasDue = isDue;
    }

    public override void OnTabSelected() => Hud.Parts.OfType<MenuTab>().FirstOrDefault(tab => tab.Key == Tab)?.MarkAsSeen();

    bool CanShowNews()
    {
        // If the player returns from another tab, the result of a fight may still have to be shown.
        bool isOnRoad = Tab == TRAIN && !Dizi.Game.Sprite.Fight.SceneBattleManager.I.IsInBattle;

        // During a click, an announcement would cover the window that the click is about to open.
        bool isPressed = Input.PointerHeld || Input.PointerUp;
        return isOnRoad && !isPressed && UIHelper.IsMainScreenFree;
    }

    void Fly(UnLockType type, SceneObject picture, string path)
    {
        // The menu is in front of this layer, so a picture that flies there has to be part of it.
        var sheet = IsTab(path) ? Hud.Menu.rootObj : rootObj;
        var goal = Hud.Content.rootObj.Child(path).Transform.Position;
        UIHelper.FlyNoPool_line(picture, sheet.Transform, picture.Transform.Position, goal, () => OnArrived(type, path));
    }

    void OnArrived(UnLockType type, string path)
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

    /// <summary>Replaces the lock on the tab's button with its icon, and briefly enlarges the icon.</summary>
    static void ShowUnlocked(MenuTab tab)
    {
        var icon = tab.ShowUnlocked().Transform;
        Tween.Chain(
            Tween.Scale(icon, new Vector3(EnlargedScale), EnlargeSeconds),
            Tween.Scale(icon, Vector3.One, ShrinkSeconds));
    }

    void Unfold()
    {
        Hud.showSingle = false;
        Hud.RefreshBtns();
    }

    /// <summary>
    /// If the player goes from one fight to the next, a guide may point at a tab before it could be announced. Shows the tab in this case.
    /// </summary>
    [PopupEvent(TEventType.GuideTargetShown)]
    void OnGuideTargetShown(SceneObject target) => Hud.Parts.OfType<MenuTab>().FirstOrDefault(tab => tab.rootObj == target)?.MarkAsSeen();

    [PopupEvent(TEventType.MainCitySkillLevelUp)]
    void OnCastleUpgraded() => isCastleUpgraded = true;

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
    void ShowUnavailable() => FloatTips.FloatKey("DIZI_30");

    static FlyTowerPanel Sheet() => WndMgr.Show<FlyTowerPanel>();
}
