namespace Public;

public static partial class UIHelper
{
    public enum ButtonJumpType { unknow, horde_home_self, send_mail, horde_shop_purchase }

    /// <summary>The common clips of panels.</summary>
    public static readonly string[] animName = ["panel_popup", "panel_close", "panel_landing"];

    /// <summary>The seconds that each of the common clips takes.</summary>
    public static readonly float[] animTine = [.45f, .2f, .6f];

    /// <summary>True when nothing but the main screen is open.</summary>
    public static bool CheckUIOpenCountExceptUIMain() =>
        PopupManager.I.FindPopupCountExceptType(null) == 0 && WndMgr.FindPopupCountExceptType<UIMainPopup>() == 0;

    /// <summary>Nothing is open over it, and no hand points at anything there: the moment for what can wait.</summary>
    public static bool IsMainScreenFree => !UIGuid.HaveWakeGuid() && CheckUIOpenCountExceptUIMain();

    public static void BtnJumpHandler(string jumpType) =>
        BtnJumpHandler(Enum.TryParse(jumpType, out ButtonJumpType known) ? known : default);

    /// <summary>Opens the window that a button leads to. Only the mail has one.</summary>
    public static void BtnJumpHandler(ButtonJumpType jumpType)
    {
        if (jumpType == ButtonJumpType.send_mail)
            PopupManager.I.ShowPanel<UIWriteMail>(new UIWriteMailData());
    }

    /// <summary>The mark that says that the game waits for the network.</summary>
    public static void Loading(bool show) => ReconnectManager.I.ShowNetReconnectMark(show);

    public static void SetOrderLayer(PopupEffectConfigurator? popupEffect, Canvas? rootCanvas, int order)
    {
        if (popupEffect != null && rootCanvas != null)
            popupEffect.InitSorting(rootCanvas.SortingLayer, order);
    }

    public static void ResetOrderLayer(SceneObject? sceneObject) => PopupEffectConfigurator.ResetOrderLayer(sceneObject);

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

        var place = point;
        Vector2 pivot;
        SceneObject? arrow;
        bool isNearTopOrBottom = point.Y > screen.Y - top || point.Y < bottom;
        if (isNearTopOrBottom)
        {
            bool isBelow = screen.Y - point.Y < popWndSize.Y + gap;
            arrow = isBelow ? arrowTopObj : arrowBottomObj;
            place.Y = isBelow ? point.Y - half.Y - gap : point.Y + half.Y + gap;
            place.X = half.X > screen.X - point.X ? screen.X - half.X : Math.Max(point.X, half.X);
            pivot = new((point.X - place.X) / popWndSize.X + .5f, isBelow ? 1 : 0);
        }
        else
        {
            bool isOnTheLeft = screen.X - point.X < popWndSize.X + gap;
            arrow = isOnTheLeft ? arrowRightObj : arrowLeftObj;
            place.X = isOnTheLeft ? point.X - half.X - gap : point.X + half.X + gap;
            if (screen.Y - point.Y < half.Y + top)
                place.Y = screen.Y - half.Y;
            else if (point.Y < half.Y + bottom)
                place.Y = half.Y;
            pivot = new(isOnTheLeft ? 1 : 0, (point.Y - place.Y) / popWndSize.Y + .5f);
        }

        foreach (var other in (ReadOnlySpan<SceneObject?>)[arrowLeftObj, arrowRightObj, arrowTopObj, arrowBottomObj])
            other.Alive?.Active = other == arrow;

        if (arrow != null)
        {
            var old = arrow.RectTransform.AnchoredPosition;
            var shift = point - place;
            arrow.RectTransform.AnchoredPosition = isNearTopOrBottom ? old with { X = shift.X } : old with { Y = shift.Y };
        }

        if ((bool)extraParams["adjust_pivot"])
        {
            wndObj.RectTransform.Pivot = pivot;
            place += popWndSize * (pivot - new Vector2(.5f));
        }

        wndObj.RectTransform.AnchoredPosition = place;
        return place;

        float Number(string name) => Convert.ToSingle(extraParams.GetValueOrDefault(name, 100f));
    }
}
