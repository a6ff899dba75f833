namespace DeepUI;

// Everything drawn behind the popups of a level. The nodes come from the level's template. On a wide screen, a list and the windows opened
// from it stand side by side as a pair, and a third window covers both.
public abstract partial class PopupController
{
    // Sorting orders: the popups have 0.
    const int GroundOrder = -1;
    const int BehindPopups = -2;

    /// <summary>Receives the clicks outside the popups.</summary>
    SceneObject? mask;

    /// <summary>The part of the mask that darkens the screen.</summary>
    SceneObject? dusk;

    /// <summary>Background of broad pages, and of pages with a window beside them.</summary>
    SceneObject? ground;

    /// <summary>The level below.</summary>
    PopupController? decoratedController;

    PopupController? levelAbove;
    PopupBlur blur = null!;
    bool disableMasking;

    /// <summary>The overlay that the top request needs. Usually a mask while its popup is loading, to block the screen.</summary>
    internal PopupOverlayType TopOverlay
    {
        get
        {
            if (PopupStack is not [.., var top] || Columns.SkipsDimming(this, top)) return PopupOverlayType.None;

            return FindPopupFromPool(top.ClassType)?.OverlayType ?? PopupOverlayType.Mask;
        }
    }

    /// <summary>Sets the level below. Its mask is hidden while this level needs one.</summary>
    public void DecorateInteractionMask(PopupController controller)
    {
        decoratedController = controller;
        controller.levelAbove = this;
    }

    /// <summary>Shows a blurred picture of the next frame behind the level, until its popups change.</summary>
    public void SetBlurActive(bool value)
    {
        if (value && !disableMasking)
            blur.Show();
        else
            blur.Hide();
    }

    public void DisableMask()
    {
        disableMasking = true;
        HideMasks();
    }

    /// <summary>Allows the mask again, but doesn't show it yet.</summary>
    public void EnabelMask() => disableMasking = false;

    protected override void OnReshape() => UpdateMasks();

    /// <summary>
    /// Shows the background of the pages and of the sheets beside them; a width of 0 hides it. A click on it counts as a click outside the
    /// page, but does nothing behind the page of a main tab.
    /// </summary>
    internal void ShowGround(float width, bool isBehindTab)
    {
        if (ground == null) return;

        ground.Active = width > 0;
        ground.Get<CanvasScaler>().Broad = width;
        var canvas = ground.Get<Canvas>();
        canvas.SortingLayer = isBehindTab ? CustomSortingLayer.SceneUI : sortingLayerID;
        canvas.SortingOrder = GroundOrder;
        ground.OnClick(isBehindTab ? () => { } : OnMaskClick);
    }

    void UpdateOverlay()
    {
        UpdateDistances();
        UpdateMasks();
        SetBlurActive(false);
    }

    /// <summary>Places the top popup in front, and the mask behind all popups or, if a third window covers a pair, between them.</summary>
    void UpdateDistances()
    {
        foreach (var request in PopupStack)
        {
            if (!IsOnDisplay(request)) continue;

            bool isTop = request == PopupStack[^1];
            PopupPool[request.ClassType].SetOrderDistance(isTop ? ActionPlanDistance : SubsidiaryPlanDistance);
        }

        if (mask == null) return;

        var sheet = mask.Get<Canvas>();
        if (IsPairCovered())
        {
            sheet.SortingOrder = 0;
            sheet.PlaneDistance = (SubsidiaryPlanDistance + ActionPlanDistance) / 2;
        }
        else
        {
            sheet.SortingOrder = BehindPopups;
            sheet.PlaneDistance = maskDistance;
        }
    }

    /// <summary>
    /// Whether a third window covers a pair that stays visible. A fourth window, opened from the third, only hides the third.
    /// </summary>
    bool IsPairCovered()
    {
        if (PopupStack is not [.., var top] || Columns.IsDetail(top)) return false;

        return PopupStack.Zip(PopupStack.Skip(1)).Any(step => IsThird(covered: step.First, cover: step.Second));

        bool IsThird(Context covered, Context cover) =>
            IsOnDisplay(covered) && !Columns.IsDetail(cover) && Columns.KeepsVisible(this, covered, cover);
    }

    /// <summary>Shows the mask of the highest level that wants one, and hides the others.</summary>
    void UpdateMasks()
    {
        if (levelAbove != null)
        {
            levelAbove.UpdateMasks();
            return;
        }

        bool isTaken = false;
        for (var level = this; level != null; level = level.decoratedController)
        {
            bool wantsMask = level.TopOverlay == PopupOverlayType.Mask;
            level.mask.Alive?.Active = wantsMask && !isTaken && !level.disableMasking;
            isTaken |= wantsMask;
            level.UpdateDimming();
        }
    }

    /// <summary>Darkens the screen behind the popups, except beside a full page.</summary>
    void UpdateDimming()
    {
        if (mask == null || dusk == null) return;

        bool holdsPages = this is PopupLayerController;
        var page = holdsPages ? FindPopupFromPool(Top?.ClassType) : null;
        dusk.Active = Screen.SideMargin < 1 || page?.IsSeeThrough != false;
    }

    void InitMasks()
    {
        mask = SceneObject.FindChild("Mask");
        dusk = mask.Alive?.FindChild("Dusk");
        ground = SceneObject.FindChild("Ground");
        var blurred = SceneObject.FindChild("Blur");
        blur = new(blurred);
        foreach (var sheet in new[] { mask, blurred, ground })
        {
            if (sheet == null) continue;

            var canvas = sheet.Get<Canvas>();
            canvas.Mode = CanvasMode.Camera;
            canvas.Camera = GameInstance.UICamera;
            canvas.SortingLayer = sortingLayerID;
            canvas.SortingOrder = BehindPopups;
            canvas.PlaneDistance = maskDistance;
            if (sheet != ground) sheet.OnClick(OnMaskClick);
        }

        HideMasks();
    }

    /// <summary>Closes the top popup, if it allows that. If a pair is shown, that is the detail.</summary>
    void OnMaskClick()
    {
        bool isDetailAbove = levelAbove != null && levelAbove.PopupStack is [.., var top] && Columns.SkipsDimming(levelAbove, top);
        var level = isDetailAbove ? levelAbove! : this;
        if (level.TopShown?.HasJustOpened != true) level.PopBack(force: false);
    }

    void HideMasks()
    {
        mask.Alive?.Active = false;
        SetBlurActive(false);
    }
}
