namespace Skeln;

/// <summary>Keeps a full-screen panel inside the safe area of the screen.</summary>
public class UISafeArea : Component
{
    public bool ConformX = true, ConformY = true;

    /// <summary>Whether to apply the inset of one side to both sides.</summary>
    public bool MirrorX = true;

    Rect lastSafeArea;

    /// <summary>Anchors the panel to an area in pixels, and returns the area that it actually fills.</summary>
    public virtual Rect ApplySafeArea(Rect area)
    {
        lastSafeArea = area;
        Vector2 screen = new(Screen.Width, Screen.Height);
        float inset = screen.X - area.Width;
        if (MirrorX) area = area with { X = area.X == 0 ? inset : area.X, Width = area.Width - inset };
        if (!ConformX) area = area with { X = 0, Width = screen.X };
        if (!ConformY) area = area with { Y = 0, Height = screen.Y };

        RectTransform.AnchorMin = area.Min / screen;
        RectTransform.AnchorMax = area.Max / screen;
        Log.Info($"New safe area applied to {SceneObject.Name}: x={area.X}, y={area.Y}, w={area.Width}, h={area.Height} "
            + $"on full extents w={screen.X}, h={screen.Y}");
        return area;
    }

    protected override void OnCreate()
    {
        if (SceneObject.IsRect)
        {
            Refresh();
            return;
        }

        Log.Error($"Cannot apply safe area - no RectTransform found on {SceneObject.Name}");
        Enabled = false;
        SceneObject.Destroy();
    }

    protected override void OnEnable() => Refresh();

    protected override void OnReshape() => Refresh();

    void Refresh()
    {
        if (Screen.SafeArea != lastSafeArea) ApplySafeArea(Screen.SafeArea);
    }
}

/// <summary>A safe area that also shifts a marker, by the inset that remains on the right.</summary>
public sealed class UISafeAreaChooseHorde : UISafeArea
{
    public RectTransform? rectTest;

    public override Rect ApplySafeArea(Rect area)
    {
        var applied = base.ApplySafeArea(area);
        rectTest.Alive?.AnchoredPosition = new(Screen.Width - applied.Max.X, 0);
        return applied;
    }
}
