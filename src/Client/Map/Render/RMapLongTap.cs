namespace Render;

/// <summary>A finger held on the map: a ring fills, on a city round the town. Then the city opens, or the place can be used.</summary>
public static class RMapLongTap
{
    const int PlaceSound = 15220034;

    /// <summary>Seconds until the ring is full, and from when on the place counts as chosen.</summary>
    const float LONG_TAP_RUNNING_TIME = .5f, Enough = .4f;

    /// <summary>
    /// Without news of the finger for so many seconds, it is gone. Its end is told some frames after it has lifted, so a slow frame counts
    /// for less than it takes.
    /// </summary>
    const float LONG_TAP_RELEASE_DT = .2f, LongestFrame = LONG_TAP_RELEASE_DT / 6;

    static readonly object listener = new();
    static EntityCity? city;
    static BuildingLongPressProgresser? cityRing;
    static float cout, releaseCounter;
    static bool isHeld;

    /// <summary>The finger has rested on free ground for so long that its end offers what can be done there.</summary>
    public static bool HasChosenPlace => city == null && cout > Enough;

    static UILongTapProgress Ring => WndMgr.GetProxy<UILongTapProgress>() ?? WndMgr.AddProxy<UILongTapProgress>();

    public static void OnLongTap(LongTapGesture tap)
    {
        if (tap.state == GestureState.Starting)
            Start(tap.worldPosition);
        else if (tap.state == GestureState.Running)
            Hold();
        else if (tap.state == GestureState.Ending)
            End(tap);
    }

    static void Start(Vector3 place)
    {
        isHeld = true;
        cout = releaseCounter = 0;
        FrameUpdateMgr.RegisterRenderingUpdate(listener, WatchForRelease);
        city = RMap.EntityAt(place) as EntityCity;
        if (city == null)
            Ring.ShowAt(place);
        else
            ShowCityRing(city);
    }

    static void ShowCityRing(EntityCity held)
    {
        RemoveCityRing();
        cityRing = BuildingLongPressProgresser.Load();
        cityRing.SceneObject.Name = "HeldCityRing";
        cityRing.Transform.Position = held.Position;
        cityRing.Transform.LocalScale = new(held.GroundRadius);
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

        cout = MathF.Min(cout + Clock.Delta, LONG_TAP_RUNNING_TIME);
        float progress = cout / LONG_TAP_RUNNING_TIME;
        if (city == null)
            Ring.SetProgress(progress);
        else
            cityRing.Alive?.SetProgress(progress);
    }

    static void End(LongTapGesture tap)
    {
        if (!tap.IsInterrupted) Choose(tap.worldPosition);
        Reset();
    }

    static void Choose(Vector3 place)
    {
        if (city is { EntityInfo: not null })
        {
            city.OnClick();
        }
        else if (city == null && cout > Enough)
        {
            GameAudio.PlayAudio(PlaceSound);
            WndMgr.Show<UIMapPopup>(new UIMapPopupArgs { position = place });
        }
    }

    static void WatchForRelease(float deltaTime)
    {
        releaseCounter += MathF.Min(deltaTime, LongestFrame);
        if (releaseCounter > LONG_TAP_RELEASE_DT) Reset();
    }

    static void Reset()
    {
        isHeld = false;
        city = null;
        cout = 0;
        FrameUpdateMgr.UnregisterRenderingUpdate(listener);
        RemoveCityRing();
        WndMgr.GetProxy<UILongTapProgress>()?.Hide();
    }
}
