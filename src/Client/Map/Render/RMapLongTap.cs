namespace Render;

/// <summary>
/// A finger held on the map. On free ground a ring fills, and then the place can be used. What stands there is chosen as by a tap; round a
/// city a ring fills, too.
/// </summary>
public static class RMapLongTap
{
    /// <summary>Seconds until the ring is full, and from when on the place counts as chosen.</summary>
    const float LONG_TAP_RUNNING_TIME = .5f, Enough = .4f;

    /// <summary>
    /// After so many seconds without news of the finger it counts as gone. Its end is told some frames after it has lifted, so a slow frame
    /// counts for less than it takes.
    /// </summary>
    const float LONG_TAP_RELEASE_DT = .2f, LongestFrame = LONG_TAP_RELEASE_DT / 6;

    static readonly object listener = new();
    static Entity? held;
    static BuildingLongPressProgresser? cityRing;
    static float heldSeconds, releaseCounter;
    static bool isHeld;

    /// <summary>The finger has rested on free ground for so long that its end offers what can be done there.</summary>
    public static bool HasChosenPlace => held == null && heldSeconds > Enough;

    static UILongTapProgress Ring => WndMgr.GetProxy<UILongTapProgress>() ?? WndMgr.AddProxy<UILongTapProgress>();

    public static void OnLongTap(LongTapGesture tap)
    {
        if (tap.state == GestureState.Starting)
            Start(tap);
        else if (tap.state == GestureState.Running)
            Hold();
        else if (tap.state == GestureState.Ending)
            End(tap);
    }

    /// <summary>The press has been answered, or the finger is gone.</summary>
    public static void Forget()
    {
        isHeld = false;
        held = null;
        heldSeconds = 0;
        FrameUpdateMgr.UnregisterRenderingUpdate(listener);
        RemoveCityRing();
        WndMgr.GetProxy<UILongTapProgress>()?.Hide();
    }

    static void Start(LongTapGesture tap)
    {
        isHeld = true;
        heldSeconds = releaseCounter = 0;
        FrameUpdateMgr.RegisterRenderingUpdate(listener, WatchForRelease);
        held = RMap.EntityUnder(tap.position);
        if (held == null)
            Ring.ShowAt(tap.worldPosition);
        else if (held is EntityCity city)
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

    static void Hold()
    {
        releaseCounter = 0;
        if (!isHeld) return;

        heldSeconds = MathF.Min(heldSeconds + Clock.Delta, LONG_TAP_RUNNING_TIME);
        float progress = heldSeconds / LONG_TAP_RUNNING_TIME;
        if (held == null)
            Ring.SetProgress(progress);
        else
            cityRing.Alive?.SetProgress(progress);
    }

    static void End(LongTapGesture tap)
    {
        if (!tap.IsInterrupted) Choose(tap.worldPosition);
        Forget();
    }

    static void Choose(Vector3 place)
    {
        if (held != null && RMapEntityManager.I.GetEntity(held.Id) == held)
        {
            held.OnClick();
        }
        else if (HasChosenPlace)
        {
            GameAudio.PlayAudio(AudioID.UIGeneric);
            WndMgr.Show<UIMapPopup>(new UIMapPopupArgs { position = place });
        }
    }

    static void WatchForRelease(float deltaTime)
    {
        releaseCounter += MathF.Min(deltaTime, LongestFrame);
        if (releaseCounter > LONG_TAP_RELEASE_DT) Forget();
    }
}
