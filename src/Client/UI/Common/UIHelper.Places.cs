namespace Public;

public static partial class UIHelper
{
    /// <summary>The common clips of panels.</summary>
    public static readonly string[] animName = ["panel_popup", "panel_close", "panel_landing"];

    /// <summary>The seconds that each of the common clips takes.</summary>
    public static readonly float[] animTine = [.45f, .2f, .6f];

    /// <summary>
    /// Puts a popup beside a point and inside the screen, and shows the arrow that points at it. The origin is bottom left.
    /// </summary>
    /// <param name="extraParams">
    /// "fullUIResolutionWidth", "fullUIResolutionHeight" and "adjust_pivot"; optionally "arrow_offset", "top_offset" and "bottom_offset".
    /// </param>
    public static Vector2 CalcPopupPos(
        Vector2 tempPopPosition, Vector2 popWndSize, SceneObject wndObj, SceneObject? arrowLeftObj, SceneObject? arrowRightObj,
        SceneObject? arrowTopObj, SceneObject? arrowBottomObj, IReadOnlyDictionary<string, object> extraParams)
    {
        var point = tempPopPosition;
        var half = popWndSize / 2;
        var screen = new Vector2(Number("fullUIResolutionWidth"), Number("fullUIResolutionHeight"));
        float gap = Number("arrow_offset");
        float top = Number("top_offset");
        float bottom = Number("bottom_offset");
        bool vertical = point.Y > screen.Y - top || point.Y < bottom;
        var (place, pivot, arrow) = vertical ? AboveOrBelow() : Beside();
        foreach (var other in (ReadOnlySpan<SceneObject?>)[arrowLeftObj, arrowRightObj, arrowTopObj, arrowBottomObj])
            other.Alive?.Active = other == arrow;

        if (arrow != null)
        {
            var old = arrow.RectTransform.AnchoredPosition;
            var shift = point - place;
            arrow.RectTransform.AnchoredPosition = vertical ? old with { X = shift.X } : old with { Y = shift.Y };
        }

        if ((bool)extraParams["adjust_pivot"])
        {
            wndObj.RectTransform.Pivot = pivot;
            place += popWndSize * (pivot - new Vector2(.5f));
        }

        wndObj.RectTransform.AnchoredPosition = place;
        return place;

        float Number(string name) => Convert.ToSingle(extraParams.GetValueOrDefault(name, 100f));

        (Vector2 Place, Vector2 Pivot, SceneObject? Arrow) AboveOrBelow()
        {
            float x = half.X > screen.X - point.X ? screen.X - half.X : Math.Max(point.X, half.X);
            float across = (point.X - x) / popWndSize.X + .5f;
            return screen.Y - point.Y < popWndSize.Y + gap
                ? (new(x, point.Y - half.Y - gap), new(across, 1), arrowTopObj)
                : (new(x, point.Y + half.Y + gap), new(across, 0), arrowBottomObj);
        }

        (Vector2 Place, Vector2 Pivot, SceneObject? Arrow) Beside()
        {
            float y = screen.Y - point.Y < half.Y + top ? screen.Y - half.Y
                : point.Y < half.Y + bottom ? half.Y
                : point.Y;
            float up = (point.Y - y) / popWndSize.Y + .5f;
            return screen.X - point.X < popWndSize.X + gap
                ? (new(point.X - half.X - gap, y), new(1, up), arrowRightObj)
                : (new(point.X + half.X + gap, y), new(0, up), arrowLeftObj);
        }
    }

    /// <summary>Units of the window for each pixel of the screen.</summary>
    public static Vector2 GetCanvasScreenScale(UIBase? window) =>
        window?.sceneObject == null ? Vector2.Zero : window.rectTransform.Size / new Vector2(Screen.Width, Screen.Height);

    public static Vector2 WorldToUIPoint(Canvas canvas, Vector3 position, Camera camera) =>
        SceneObjectUtil.WorldToUIPoint2(canvas, position, camera);

    /// <summary>Where a point of the level lies in a rectangle; zero when it can't be told.</summary>
    public static Vector2 WordToScenePoint(RectTransform rect, Vector3 wordPosition) =>
        LocalPoint(rect, wordPosition, GameInstance.MainCamera);

    /// <summary>Where a point that the camera sees lies in a rectangle of the interface; zero when it can't be told.</summary>
    public static Vector2 LocalPoint(RectTransform rect, Vector3 point, Camera? camera) =>
        camera != null && rect.ScreenToLocal(camera.WorldToScreen(point).XY, GameInstance.UICamera, out var local) ? local : Vector2.Zero;

    /// <summary>The middle of a rectangle in the world, wherever its pivot is.</summary>
    public static Vector3 CenterOf(Transform transform) =>
        transform.Alive is RectTransform rect ? rect.ToWorld(new(rect.Rect.Center, 0)) : transform.Position;

    public static void SetOrderLayer(PopupEffectConfigurator? popupEffect, Canvas? rootCanvas, int order)
    {
        if (popupEffect != null && rootCanvas != null)
            popupEffect.InitSorting(rootCanvas.SortingLayer, order);
    }

    public static void ResetOrderLayer(SceneObject? sceneObject) => PopupEffectConfigurator.ResetOrderLayer(sceneObject);

    /// <summary>The first one while none is current.</summary>
    public static SkelnTab? GetCurrentTab(SkelnTabGroup grp) => grp.CurTab.Alive ?? grp.SceneObject.FindBelow<SkelnTab>(inactive: true);

    /// <summary>The nearest scroll position, from 0 to 1, at which the tab is whole in sight.</summary>
    public static float GetTargetLabHorPos(SkelnTab tab, ScrollArea rect, LayoutGroup layout)
    {
        float view = (rect.Viewport.Alive ?? rect.RectTransform).Size.X;
        float room = rect.Content.Size.X - view;
        if (room <= 0) return 0;

        float middle = rect.Content.ToLocal(CenterOf(tab.Transform)).X - rect.Content.Rect.X;
        float reach = tab.RectTransform.Size.X / 2 + layout.Gap.X;
        float start = room * rect.Normalized.X;
        if (middle - reach < start) return (middle - reach) / room;

        return middle + reach > start + view ? (middle + reach - view) / room : rect.Normalized.X;
    }

    /// <summary>Scrolls a strip of tabs to one of them, a little farther than needed, so that the next ones are in sight.</summary>
    public static void ScrollToTab(ScrollArea strip, int index, int count)
    {
        const float ahead = 1.5f;
        strip.Normalized = strip.Normalized with { X = Math.Min(index * ahead / count, 1) };
    }
}
