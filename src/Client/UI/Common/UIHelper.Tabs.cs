namespace Public;

public static partial class UIHelper
{
    /// <summary>Returns the current tab, or the first one if none is current.</summary>
    public static SkelnTab? GetCurrentTab(SkelnTabGroup grp) => grp.CurTab.Alive ?? grp.SceneObject.FindBelow<SkelnTab>(inactive: true);

    /// <summary>Returns the nearest horizontal scroll position at which the tab is completely visible; 1 is the end.</summary>
    public static float GetTargetLabHorPos(SkelnTab tab, ScrollArea rect, LayoutGroup layout)
    {
        float view = (rect.Viewport.Alive ?? rect.RectTransform).Size.X;
        float room = rect.Content.Size.X - view;
        if (room <= 0) return 0;

        float middle = rect.Content.ToLocal(CenterOf(tab.Transform)).X - rect.Content.Rect.X;
        float halfWidth = tab.RectTransform.Size.X / 2 + layout.Gap.X;
        float start = room * rect.Normalized.X;
        if (middle - halfWidth < start) return (middle - halfWidth) / room;

        return middle + halfWidth > start + view ? (middle + halfWidth - view) / room : rect.Normalized.X;
    }

    /// <summary>Scrolls a bar of tabs in proportion to the index, but reaches the end after two thirds of the tabs.</summary>
    public static void ScrollToTab(ScrollArea strip, int index, int count)
    {
        const float ahead = 1.5f;
        strip.Normalized = strip.Normalized with { X = Math.Min(index * ahead / count, 1) };
    }

    /// <summary>Shows a red dot on an arrow beside a bar of tabs if a tab with a red dot is hidden on that side.</summary>
    public static void MarkArrows(ScrollArea strip, SceneObject back, SceneObject forward, IEnumerable<SceneObject> dots)
    {
        strip.Content.LayoutNow();
        var view = strip.Viewport.Alive ?? strip.RectTransform;
        float[] places = [.. dots.Where(dot => dot.Active).Select(dot => view.ToLocal(CenterOf(dot.Transform)).X)];
        back.Child("Red").Active = Array.Exists(places, place => place < view.Rect.Min.X);
        forward.Child("Red").Active = Array.Exists(places, place => place > view.Rect.Max.X);
    }
}
