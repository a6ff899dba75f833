using static UI.UnLockType;
using FieldVisit = Game.Level.FieldVisit;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/FlyRoot")] public HudNews News;
}

/// <summary>What has just opened: a panel for each, and then its picture on the way to its place.</summary>
public sealed class HudNews(SceneObject root) : HudPart(root)
{
    const float Swell = 1.2f, SwellSeconds = .36f, ShrinkSeconds = .16f;

    bool hasCastleRisen, wasDue, hasTold;

    /// <summary>
    /// Each thing has its moment: the next is announced when the player has been where the last one leads, or has won another stage. In the
    /// field all come in a row.
    /// </summary>
    public bool IsComing => UnLockGameData.I is { HasNews: true } news && (!hasTold || !news.HasPanels || FieldVisit.I.IsOn);

    /// <summary>The panel has closed, and its picture leaves it. What belongs to the field flies there only as the last news.</summary>
    /// <param name="path">Below "content"; null where nothing on the main screen belongs to it.</param>
    public void Send(UnLockType type, SceneObject? picture, string? path)
    {
        var news = UnLockGameData.I;
        bool isLast = !news.EndNews(type);
        if (type == Tower)
        {
            if (isLast) news.FlyTower();
            else news.UpdateTower();
        }
        else if (type == Compose)
        {
            if (isLast) news.FlyCompose();
            else news.UpdateCompose();
        }
        else if (path != null && picture.Alive is { } flying)
        {
            var place = Hud.Content.rootObj.Child(path).Transform;
            UIHelper.FlyNoPool_line(flying, rootObj.Transform, flying.Transform.Position, place.Position, () => Arrive(type, path));
        }
    }

    /// <summary>
    /// News waits until nothing else has been in the way for a second: a prize may take some frames to open, and the result of a fight waits
    /// for who has gone to another tab. On the map it would lie over what the player has just come to see, and under his finger over what
    /// his click is about to open.
    /// </summary>
    public override void OnSecond()
    {
        if (hasCastleRisen) UnLockGameData.I.AnnounceCastle();
        hasCastleRisen = false;
        bool isDue = IsComing && Tab != WORLD && !Dizi.Game.Sprite.Fight.SceneBattleManager.I.IsInBattle
            && !Input.PointerHeld && !Input.PointerUp && UIHelper.IsMainScreenFree;
        if (isDue && wasDue) UnLockGameData.I.ShowUnlcok();
        wasDue = isDue;
    }

    public override void OnTab() => hasTold &= Tab != TRAIN;

    void Arrive(UnLockType type, string path)
    {
        if (UIMainPopup.I != Hud) return;

        if (path.StartsWith("MenuRoot"))
            Swelling(Hud.Parts.OfType<MenuTab>().First(tab => path.EndsWith(tab.Key)).ShowUnlocked());
        else if (type == chat)
            Hud.Chat.SetChatBtnState(true);
        else if (type is commpose or skinLevel)
            Unfold();

        GuideConfig.DoTriigerGuide(TriggerGuideEnum.Unlock, (int)type);
    }

    static void Swelling(SceneObject icon) => Tween.Chain(
        Tween.Scale(icon.Transform, new Vector3(Swell), SwellSeconds),
        Tween.Scale(icon.Transform, Vector3.One, ShrinkSeconds));

    void Unfold()
    {
        Hud.showSingle = false;
        Hud.RefreshBtns();
    }

    [PopupEvent(TEventType.GameLevelChange)]
    void OnStageWon() => hasTold = false;

    [PopupEvent(TEventType.MainCitySkillLevelUp)]
    void OnCastleRisen() => (hasCastleRisen, hasTold) = (true, false);

    [PopupEvent(TEventType.ShowUnLockPanel)]
    void ShowUnLockPanel(UnLockType type)
    {
        hasTold = true;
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
