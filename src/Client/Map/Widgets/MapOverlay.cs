using Skeln.Map;

namespace UI;

/// <summary>A UI layer above the world map, whose elements follow the objects there. Shown and hidden together with the map.</summary>
public abstract class MapOverlay : SpecialSortingUI
{
    public override bool SyncLoad => true;
    public override int SortingLayer => CustomSortingLayer.SceneEffect;
    public override int PlanDistance => 300;
    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.MainScreen | WindowTraits.Uncounted;

    /// <summary>Whether the world map is shown.</summary>
    public bool Active
    {
        get;
        set
        {
            field = value;
            sceneObject.Alive?.Active = value;
            SetFollowing(value);
            OnMapShown(value);
        }
    }

    protected virtual void OnMapShown(bool shown) { }

    /// <summary>Runs once per frame while the map is visible, after the camera and the entities have moved.</summary>
    protected abstract void Follow(float deltaTime);

    protected override void OnShown() => sceneObject!.Active = Active;

    protected override void OnDestroyed() => Active = false;

    void SetFollowing(bool follows)
    {
        if (follows)
            FrameUpdateMgr.RegisterLateUpdate(this, FollowMap);
        else
            FrameUpdateMgr.UnregisterLateUpdate(this);
        FrameUpdateMgr.CompletePendingCommands();
    }

    // While a page covers the map, the map's camera is disabled. On wide screens, the overlay would be visible on both sides of the page.
    void FollowMap(float deltaTime)
    {
        bool isLandDrawn = MapMgr.MapCamera.Alive is { Enabled: true };
        canvas.Alive?.Enabled = isLandDrawn;
        if (isLandDrawn) Follow(deltaTime);
    }
}
