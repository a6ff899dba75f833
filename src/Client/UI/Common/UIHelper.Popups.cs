namespace Public;

public static partial class UIHelper
{
    public enum ButtonJumpType { unknow, horde_home_self, send_mail, horde_shop_purchase }

    /// <summary>The common clips of panels.</summary>
    public static readonly string[] animName = ["panel_popup", "panel_close", "panel_landing"];

    /// <summary>Length of each standard clip, in seconds.</summary>
    public static readonly float[] animTine = [.45f, .2f, .6f];

    /// <summary>
    /// True if nothing is open except the main screen and overlays. Some tabs, such as the city, have a window that counts as open.
    /// </summary>
    public static bool CheckUIOpenCountExceptUIMain() =>
        PopupManager.I.FindPopupCountExceptType(null) == 0 && WndMgr.FindPopupCountExceptType<UIMainPopup>() == 0;

    /// <summary>Whether no other window is open and no tutorial guide is running, so that less urgent things can be shown.</summary>
    public static bool IsMainScreenFree => !UIGuid.HaveWakeGuid() && CheckUIOpenCountExceptUIMain();

    public static void BtnJumpHandler(string jumpType) =>
        BtnJumpHandler(Enum.TryParse(jumpType, out ButtonJumpType parsed) ? parsed : default);

    /// <summary>Opens the window that belongs to a button. Only the mail has one.</summary>
    public static void BtnJumpHandler(ButtonJumpType jumpType)
    {
        if (jumpType == ButtonJumpType.send_mail)
            PopupManager.I.ShowPanel<UIWriteMail>(new UIWriteMailData());
    }

    /// <summary>Shows or hides the mark that appears while the game waits for the network.</summary>
    public static void Loading(bool show) => ReconnectManager.I.ShowNetReconnectMark(show);

    public static void SetOrderLayer(PopupEffectConfigurator? popupEffect, Canvas? rootCanvas, int order)
    {
        if (popupEffect != null && rootCanvas != null)
            popupEffect.InitSorting(rootCanvas.SortingLayer, order);
    }

    public static void ResetOrderLayer(SceneObject? sceneObject) => PopupEffectConfigurator.ResetOrderLayer(sceneObject);

    /// <summary>
    /// Places a popup next to a point, inside the screen, and shows the arrow that points at it. The origin is at the bottom left.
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

        // If the point is near the top or bottom of the screen, the popup is below or above it, otherwise beside it.
        bool isBeside = point.Y <= screen.Y - top && point.Y >= bottom;
        int along = isBeside ? 0 : 1, across = 1 - along;
        bool isBefore = screen[along] - point[along] < popWndSize[along] + gap;

        var place = point;
        place[along] += isBefore ? -half[along] - gap : half[along] + gap;
        place[across] = isBeside
            ? ClampToScreen(point.Y, half.Y, screen.Y, bottom, top)
            : ClampToScreen(point.X, half.X, screen.X, 0, 0);

        var arrow = (isBeside, isBefore) switch
        {
            (true, true) => arrowRightObj,
            (true, false) => arrowLeftObj,
            (false, true) => arrowTopObj,
            (false, false) => arrowBottomObj,
        };
        ShowArrow(arrow, [arrowLeftObj, arrowRightObj, arrowTopObj, arrowBottomObj], across, point[across] - place[across]);

        if ((bool)extraParams["adjust_pivot"])
        {
            // Make the popup open from its arrow.
            var pivot = (point - place) / popWndSize + new Vector2(.5f);
            pivot[along] = isBefore ? 1 : 0;
            wndObj.RectTransform.Pivot = pivot;
            place += popWndSize * (pivot - new Vector2(.5f));
        }

        wndObj.RectTransform.AnchoredPosition = place;
        return place;

        float Number(string name) => Convert.ToSingle(extraParams.GetValueOrDefault(name, 100f));
    }

    /// <summary>Shows one of the arrows, and moves it along the edge of the popup until it is level with the point.</summary>
    static void ShowArrow(SceneObject? arrow, ReadOnlySpan<SceneObject?> all, int axis, float fromMiddle)
    {
        foreach (var other in all) other.Alive?.Active = other == arrow;
        if (arrow == null) return;

        var place = arrow.RectTransform.AnchoredPosition;
        place[axis] = fromMiddle;
        arrow.RectTransform.AnchoredPosition = place;
    }

    /// <summary>
    /// Returns the centre, along one axis, of an element that should be at a point. If the element would extend into a margin, it touches
    /// the edge of the screen.
    /// </summary>
    static float ClampToScreen(float point, float half, float length, float firstRim, float lastRim)
    {
        if (length - point < half + lastRim) return length - half;

        return point < half + firstRim ? half : point;
    }
}
