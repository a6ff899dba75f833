namespace UI;

/// <summary>Pages that are turned by the finger.</summary>
static class Swipes
{
    /// <param name="turn">Gets 1 for the next page and -1 for the one before. One swipe turns one page, however long it is.</param>
    public static void OnSwipe(this SceneObject area, Action<int> turn, float leastWay = 60)
    {
        area.AddListener(EventTriggerType.EndDrag, (_, pointer) =>
        {
            float way = pointer.Position.X - pointer.PressPosition.X;
            if (Math.Abs(way) >= leastWay) turn(way < 0 ? 1 : -1);
        });
    }
}
