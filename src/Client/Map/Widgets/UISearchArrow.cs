using Skeln.Map;

namespace UI;

public sealed class UISearchArrowData : UIData
{
    /// <summary>The entity to follow; -1 for a fixed position.</summary>
    public long EntityId = -1;

    public Vector3 Position;
}

/// <summary>Points at a search result for five seconds.</summary>
[OverTab(WORLD, ClosesOn = CloseTriggers.TabCovered)]
public sealed class UISearchArrow : SpecialSortingUI
{
    const long MaxMilliseconds = 5000;
    const float Above = 180;

    [PopupField("animation")] RectTransform rootNode;
    [PopupField("animation")] Animation animation;

    long showTime;

    public override string assetPath => "Map/ui4120SearchArrow";
    public override int SortingLayer => CustomSortingLayer.SceneEffect;
    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.Uncounted;

    /// <summary>Null if the entity is gone. Uses its record, since the entity itself may not be displayed yet.</summary>
    Vector3? Target => InitData switch
    {
        UISearchArrowData { EntityId: -1 } data => data.Position == default ? null : data.Position,
        UISearchArrowData data => LMapEntityManager.I.GetEntityInfo(data.EntityId)?.CurrentPosition,
        _ => null,
    };

    public static void StartByEntityId(long id) => WndMgr.Show<UISearchArrow>(new UISearchArrowData { EntityId = id });

    /// <summary>Hides the arrow if the player has left the map.</summary>
    public static void TryRemove()
    {
        if (WorldSwitchMgr.I.ShowWorldType != WorldTypeEnum.WORLD) ShowSearchArror(false);
    }

    /// <summary>Hides the arrow, or shows it again. Does nothing if there is none.</summary>
    public static void ShowSearchArror(bool shown)
    {
        if (WndMgr.Get<UISearchArrow>() is not { } arrow || arrow.Showed == shown) return;

        if (shown)
            WndMgr.Show<UISearchArrow>(arrow.InitData);
        else
            WndMgr.Hide<UISearchArrow>();
    }

    protected override void OnShown()
    {
        showTime = GameTime.LocalTime;
        animation.Play("ui_1120_arrows");
        FrameUpdateMgr.RegisterLateUpdate(this, Follow);
    }

    protected override void OnHidden(bool isClearAll) => FrameUpdateMgr.UnregisterLateUpdate(this);

    void Follow(float deltaTime)
    {
        if (Target is not { } place || GameTime.LocalTime - showTime > MaxMilliseconds)
        {
            CloseSelf();
            return;
        }

        if (canvas.Alive is { } screen)
            rootNode.AnchoredPosition = UIHelper.WorldToUIPoint(screen, place, MapMgr.MapCamera!) + new Vector2(0, Above);
    }
}
