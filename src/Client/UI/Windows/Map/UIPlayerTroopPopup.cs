using Skeln.Map;
using UI.TroopPopup;

namespace UI;

/// <summary>The orders for a troop, in an arc over it. They go along with it.</summary>
[OverTab(WORLD, Until = Until.TabClicked)]
public sealed class UIPlayerTroopPopup : SpecialSortingUI, IMapLodChangeHandler
{
    /// <summary>The two arcs: one has a button in its middle, the other has two beside it.</summary>
    const string Odd = "animation/cont/jishu", Even = "animation/cont/oushu";

    /// <summary>The buttons of an arc, by the numbers in their names.</summary>
    const int Left = 4, Middle = 2, Right = 3;

    /// <summary>How many buttons an arc has.</summary>
    const int Buttons = 4;

    /// <summary>A tap farther away, squared, closes the window.</summary>
    const float NearTap = 8.5f;

    [PopupField("animation")] RectTransform rootNode;
    [PopupField("animation/cont/sp_di")] SceneObject timeNode;
    [PopupField("animation/cont/sp_di/lab_describe")] Text timeText;

    EntityPlayerTroop? marked;

    public override string assetPath => "Map/ui4119PlayerTroopPopup";
    public override int SortingLayer => CustomSortingLayer.SceneEffect;
    public override EPopPanelType PopPanelType => EPopPanelType.Bubble;

    long EntityId => (InitData as UIPopMovingBaseData)?.EntityId ?? 0;
    EntityInfo? Troop => LMapEntityManager.I.GetEntityInfo(EntityId);

    /// <summary>Called when the map is drawn in another way, in which the troop can't be seen. A little zooming does no harm.</summary>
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

    /// <summary>Shows the orders from left to right. A free right button tells of what a troop of the player's consists.</summary>
    void ShowCommands()
    {
        var commands = TroopCommandsFilter.Of(Troop);
        foreach (string layout in (ReadOnlySpan<string>)[Odd, Even])
        {
            for (int place = 1; place <= Buttons; place++)
                sceneObject!.Child($"{layout}/btn_bk{place}").Active = false;
        }

        string shown = commands.Count == 2 ? Even : Odd;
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

    /// <summary>Moves the mark, since the list of troops leads from one troop to the next without closing the window.</summary>
    void Mark(EntityPlayerTroop? troop)
    {
        marked?.ShowTroopSelectedEffect(false);
        marked = troop;
        marked?.ShowTroopSelectedEffect(true);
    }

    /// <summary>Shows the time left, rounded up as in the list of troops, which is in sight.</summary>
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
            rootNode.AnchoredPosition = UIHelper.WorldToUIPoint(screen, troop.Standing, MapMgr.MapCamera!);
    }

    void OnMapClick(Vector3 place)
    {
        if (Troop is { } troop && Vector3.DistanceSquared(troop.CurrentPosition, place) > NearTap)
            CloseSelf();
    }
}
