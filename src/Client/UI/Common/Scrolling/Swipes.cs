namespace UI;

/// <summary>Pages that are turned by the finger, the wheel or the arrow keys.</summary>
static class Swipes
{
    /// <param name="turn">
    /// Gets 1 for the next page and -1 for the previous one. A swipe always turns a single page, however long it is. If this returns false
    /// because there is no such page, the surrounding pages turn instead.
    /// </param>
    public static void OnSwipe(this SceneObject area, Func<int, bool> turn, float minDistance = 60)
    {
        var turner = area.GetOrAdd<PageTurner>();
        turner.Pages = turn;
        area.AddListener(EventTriggerType.EndDrag, (_, pointer) =>
        {
            float deltaX = pointer.Position.X - pointer.PressPosition.X;
            if (Math.Abs(deltaX) >= minDistance) turner.Turn(deltaX < 0 ? 1 : -1);
        });
    }
}

/// <summary>Turns the pages of its object, and handles the mouse wheel and the arrow keys over them.</summary>
sealed class PageTurner : Component, IScrollHandler
{
    float notches;

    public Func<int, bool>? Pages { get; set; }

    public bool Turn(int step) => Pages?.Invoke(step) == true || SceneObject.Parent?.FindAbove<PageTurner>()?.Turn(step) == true;

    /// <summary>Turns a page once a full notch has been scrolled. Touchpads send fractions of a notch.</summary>
    public void OnScroll(PointerData data)
    {
        notches += data.Scroll.X - data.Scroll.Y;
        if (Math.Abs(notches) < 1) return;

        Turn(Math.Sign(notches));
        notches = 0;
    }

    public bool Go(Vector2 way, Stride stride) => way.X != 0 && Turn(Math.Sign(way.X));
}
