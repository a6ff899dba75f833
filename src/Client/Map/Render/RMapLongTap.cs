namespace Render;

/// <summary>
/// A long tap on the map. On free ground a ring fills up, and then the place can be used. On an entity it has the same effect as a normal
/// tap; around a city, a ring fills up as well.
/// </summary>
public static class RMapLongTap
{
    /// <summary>Seconds until the ring is full.</summary>
    const float LONG_TAP_RUNNING_TIME = .5f;

    /// <summary>Seconds after which the place counts as chosen.</summary>
    const float MinHoldSeconds = .4f;

    /// <summary>Seconds without updates after which the finger counts as lifted.</summary>
    const float LONG_TAP_RELEASE_DT = .2f;

    /// <summary>Longer frames only count as this long, because the map is notified a few frames late when the finger is lifted.</summary>
    const float MaxFrameTime = LONG_TAP_RELEASE_DT / 6;

    static readonly object listener = new();
    static bool isHeld;
    static Entity? heldEntity;
    static BuildingLongPressProgresser? cityRing;
    static float heldSeconds;
    static float secondsSinceTouch;

    /// <summary>Whether the finger has been on free ground long enough that lifting it opens the available actions.</summary>
    public static bool HasChosenPosition => heldEntity == null && heldSeconds > MinHoldSeconds;

    static UILongTapProgress Ring => WndMgr.GetProxy<UILongTapProgress>() ?? WndMgr.AddProxy<UILongTapProgress>();

    public static void OnLongTap(LongTapGesture tap)
    {
        if (tap.state == GestureState.Starting)
            Start(tap);
        else if (tap.state == GestureState.Running)
            UpdateHold();
        else if (tap.state == GestureState.Ending)
            End(tap);
    }

    /// <summary>Ends the long tap without selecting anything.</summary>
    public static void Cancel()
    {
        isHeld = false;
        heldEntity = null;
        heldSeconds = 0;
        FrameUpdateMgr.UnregisterRenderingUpdate(listener);
        RemoveCityRing();
        WndMgr.GetProxy<UILongTapProgress>()?.Hide();
    }

    static void Start(LongTapGesture tap)
    {
        isHeld = true;
        heldSeconds = 0;
        secondsSinceTouch = 0;
        FrameUpdateMgr.RegisterRenderingUpdate(listener, WatchForRelease);

        heldEntity = RMap.EntityUnder(tap.position);
        if (heldEntity == null)
            Ring.ShowAt(tap.worldPosition);
        else if (heldEntity is EntityCity city)
            ShowCityRing(city);
    }

    static void ShowCityRing(EntityCity city)
    {
        RemoveCityRing();
        cityRing = BuildingLongPressProgresser.Load();
        cityRing.SceneObject.Name = "HeldCityRing";
        cityRing.Transform.Position = city.Position;
        cityRing.Transform.LocalScale = new(city.GroundRadius);
        cityRing.SetProgress(0);
        cityRing.ToggleProgresser(true);
    }

    static void RemoveCityRing()
    {
        cityRing.Alive?.SceneObject.Destroy();
        cityRing = null;
    }

    static void UpdateHold()
    {
        secondsSinceTouch = 0;
        if (!isHeld) return;

        heldSeconds = MathF.Min(heldSeconds + Clock.Delta, LONG_TAP_RUNNING_TIME);
        float progress = heldSeconds / LONG_TAP_RUNNING_TIME;
        if (heldEntity == null)
            Ring.SetProgress(progress);
        else
            cityRing.Alive?.SetProgress(progress);
    }

    static void End(LongTapGesture tap)
    {
        if (!tap.IsInterrupted) Choose(tap.worldPosition);
        Cancel();
    }

    static void Choose(Vector3 place)
    {
        if (heldEntity != null && RMapEntityManager.I.GetEntity(heldEntity.Id) == heldEntity)
        {
            heldEntity.OnClick();
        }
        else if (HasChosenPosition)
        {
            GameAudio.PlayAudio(AudioID.UIGeneric);
            WndMgr.Show<UIMapPopup>(new UIMapPopupArgs { position = place });
        }
    }

    static void WatchForRelease(float deltaTime)
    {
        secondsSinceTouch += MathF.Min(deltaTime, MaxFrameTime);
        if (secondsSinceTouch > LONG_TAP_RELEASE_DT) Cancel();
    }
}
