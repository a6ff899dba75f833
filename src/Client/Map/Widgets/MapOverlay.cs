using Skeln.Map;

namespace UI;

/// <summary>A sheet over the world map. Its pieces follow what stands there, and it comes and goes with the map.</summary>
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
            FollowTheMap(value);
            OnMapShown(value);
        }
    }

    protected virtual void OnMapShown(bool shown) { }

    /// <summary>Called in every frame in which the land is drawn, after the camera and all things have moved.</summary>
    protected abstract void Follow(float deltaTime);

    protected override void OnShown() => sceneObject!.Active = Active;

    protected override void OnDestroyed() => Active = false;

    void FollowTheMap(bool follows)
    {
        if (follows)
            FrameUpdateMgr.RegisterLateUpdate(this, FollowLand);
        else
            FrameUpdateMgr.UnregisterLateUpdate(this);
        FrameUpdateMgr.CompletePendingCommands();
    }

    // While a page covers the map its camera rests, and on a wide screen the sheet would show at both sides of that page.
    void FollowLand(float deltaTime)
    {
        bool isLandDrawn = MapMgr.MapCamera.Alive is { Enabled: true };
        canvas.Alive?.Enabled = isLandDrawn;
        if (isLandDrawn) Follow(deltaTime);
    }
}
