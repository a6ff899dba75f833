using Skeln.Map;
using UI.TroopPopup;

namespace UI;

/// <summary>Commands for a troop, arranged in an arc above it. The arc moves with the troop.</summary>
[OverTab(WORLD, ClosesOn = CloseTriggers.TabClicked)]
public sealed class UIPlayerTroopPopup : SpecialSortingUI, IMapLodChangeHandler
{
    /// <summary>Paths of the two arcs. The second is used for exactly two commands.</summary>
    const string OddArcPath = "animation/cont/jishu", EvenArcPath = "animation/cont/oushu";

    /// <summary>Numbers of the buttons in an arc, as used in their names.</summary>
    const int Left = 4, Middle = 2, Right = 3;

    /// <summary>Number of buttons in an arc.</summary>
    const int Buttons = 4;

    /// <summary>Squared distance from the troop, in map units, within which a click on the map belongs to the troop.</summary>
    const float MaxTapDistanceSquared = 8.5f;

    [PopupField("animation")] RectTransform rootNode;
    [PopupField("animation/cont/sp_di")] SceneObject timeNode;
    [PopupField("animation/cont/sp_di/lab_describe")] Text timeText;

    EntityPlayerTroop? marked;

    public override string assetPath => "Map/ui4119PlayerTroopPopup";
    public override int SortingLayer => CustomSortingLayer.SceneEffect;
    public override EPopPanelType PopPanelType => EPopPanelType.Bubble;

    long EntityId => (InitData as UIPopMovingBaseData)?.EntityId ?? 0;
    EntityInfo? Troop => LMapEntityManager.I.GetEntityInfo(EntityId);

    public void OnLodChange(int lod, float cameraHeight) => CloseSelf();

    protected override void OnShown()
    {
        ShowCommands();
        ShowTime();
        Follow(0);
        Every(1, ShowTime);
        FrameUpdateMgr.RegisterLateUpdate(this, Follow);
        RMap.RegisterMapClick(this, OnMapClick);
        MapLodChangeRegistry.Register(this);
        Mark(RMapEntityManager.I.GetEntity(EntityId) as EntityPlayerTroop);
    }

    protected override void OnHidden(bool isClearAll)
    {
        FrameUpdateMgr.UnregisterLateUpdate(this);
        RMap.UnregisterMapClick(this);
        MapLodChangeRegistry.Unregister(this);
        Mark(null);
    }

    [PopupEvent(TEventType.EntityUpdate)]
    void OnEntityUpdate(EntityInfo entity)
    {
        if (entity.ID != EntityId) return;

        if (entity.IsGathering)
        {
            CloseSelf();
            return;
        }

        ShowCommands();
        ShowTime();
    }

    [PopupEvent(TEventType.EntityDelete)]
    void OnEntityDelete(List<long> ids)
    {
        if (ids.Contains(EntityId)) CloseSelf();
    }

    /// <summary>
    /// Shows the commands from left to right. If the right button is free, it opens the details of the player's own troop.
    /// </summary>
    void ShowCommands()
    {
        var commands = TroopCommandsFilter.Of(Troop);
        foreach (string layout in (ReadOnlySpan<string>)[OddArcPath, EvenArcPath])
        {
            for (int place = 1; place <= Buttons; place++)
                sceneObject!.Child($"{layout}/btn_bk{place}").Active = false;
        }

        string shown = commands.Count == 2 ? EvenArcPath : OddArcPath;
        int[] places = commands.Count == 1 ? [Middle] : [Left, Middle, Right];
        foreach (var (command, place) in commands.Zip(places))
            SetPopupButton($"{shown}/btn_bk{place}", command);

        if (commands.Count < 3 && Troop is { PlayerTroop: not null, IsPlayerSelfOwned: true })
            ShowDetailsButton(sceneObject!.Child($"{shown}/btn_bk{Right}"));
    }

    void ShowDetailsButton(SceneObject button)
    {
        button.Active = true;
        UIHelper.SetImage(button.Get<Image>("sp_function"), "ui/info");
        button.OnClick(() => UIMapTroopInfoPanel.Show(EntityId));
    }

    void SetPopupButton(string path, TroopCommand command)
    {
        var button = sceneObject!.Child(path);
        button.Active = true;
        UIHelper.SetImage(button.Get<Image>("sp_function"), command.IconId);
        button.Child("expend").Active = command is ScoutCommand;
        button.OnClick(() =>
        {
            command.OnCall();
            CloseSelf();
        });
    }

    /// <summary>Moves the selection mark, since the list of troops can switch to another troop without closing the window.</summary>
    void Mark(EntityPlayerTroop? troop)
    {
        marked?.ShowTroopSelectedEffect(false);
        marked = troop;
        marked?.ShowTroopSelectedEffect(true);
    }

    /// <summary>Shows the time left, rounded up as in the list of troops, which is visible at the same time.</summary>
    void ShowTime()
    {
        bool isMoving = Troop is { IsMoving: true };
        timeNode.Active = isMoving;
        if (!isMoving) return;

        long milliseconds = Math.Max(0, Troop!.MoveEndTime - GameTime.Time);
        timeText.Value = SCommon.Seconds2HMS((milliseconds + 999) / 1000);
    }

    void Follow(float deltaTime)
    {
        if (RMapEntityManager.I.GetEntity(EntityId) is { } troop && canvas.Alive is { } screen)
            rootNode.AnchoredPosition = UIHelper.WorldToUIPoint(screen, troop.VisualPosition, MapMgr.MapCamera!);
    }

    void OnMapClick(Vector3 place)
    {
        if (Troop is { } troop && Vector3.DistanceSquared(troop.CurrentPosition, place) > MaxTapDistanceSquared)
            CloseSelf();
    }
}
