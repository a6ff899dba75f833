namespace DeepUI;

// What lies behind the popups of a level, all of it from the level's template. On a wide screen a list and what it has opened stand side
// by side, as a pair; a third window lies over both.
public abstract partial class PopupController
{
    // Sorting orders: the popups have 0.
    const int GroundOrder = -1;
    const int BehindPopups = -2;

    /// <summary>Takes the clicks beside a popup.</summary>
    SceneObject? mask;

    /// <summary>The part of the mask that darkens what a wide screen shows beside the columns.</summary>
    SceneObject? dusk;

    /// <summary>The paper on which pages stand.</summary>
    SceneObject? ground;

    /// <summary>The level below.</summary>
    PopupController? decoratedController;

    PopupController? levelAbove;
    PopupBlur blur = null!;
    bool disableMasking;

    /// <summary>What the top request wants behind it; one that is still loading blocks the screen.</summary>
    internal PopupOverlayType TopOverlay
    {
        get
        {
            if (PopupStack is not [.., var top] || Columns.SparesDusk(this, top)) return PopupOverlayType.None;

            return FindPopupFromPool(top.ClassType)?.OverlayType ?? PopupOverlayType.Mask;
        }
    }

    /// <summary>Names the level below, whose mask gives way to this one's.</summary>
    public void DecorateInteractionMask(PopupController controller)
    {
        decoratedController = controller;
        controller.levelAbove = this;
    }

    /// <summary>Shows a blurred picture of the next frame behind the level, until another popup comes or this one goes.</summary>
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

    /// <summary>The mask comes back with the next popup.</summary>
    public void EnabelMask() => disableMasking = false;

    protected override void OnReshape() => FitMasks();

    /// <summary>
    /// Shows the ground on which pages stand, with the sheets beside them; a width of 0 hides it. A click on it is one beside the page.
    /// Behind that of a main tab it does nothing, since the page fills it.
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

    /// <summary>Runs after every change of what the level displays.</summary>
    void FitOverlay()
    {
        FitDistances();
        FitMasks();
        SetBlurActive(false);
    }

    /// <summary>Puts the dusk behind the popups, but over a pair that a third window covers.</summary>
    void FitDistances()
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

    /// <summary>Whether a third window lies over a pair that stays in sight. A fourth, to which that leads, hides only the third.</summary>
    bool IsPairCovered()
    {
        if (PopupStack is not [.., var top] || Columns.IsDetail(top)) return false;

        return PopupStack.Zip(PopupStack.Skip(1)).Any(step => IsThird(covered: step.First, cover: step.Second));

        bool IsThird(Context covered, Context cover) =>
            IsOnDisplay(covered) && !Columns.IsDetail(cover) && Columns.Keeps(this, covered, cover);
    }

    /// <summary>Shows the mask of the highest level that wants one, and hides the others.</summary>
    void FitMasks()
    {
        if (levelAbove != null)
        {
            levelAbove.FitMasks();
            return;
        }

        bool isTaken = false;
        for (var level = this; level != null; level = level.decoratedController)
        {
            bool wantsMask = level.TopOverlay == PopupOverlayType.Mask;
            level.mask.Alive?.Active = wantsMask && !isTaken && !level.disableMasking;
            isTaken |= wantsMask;
            level.FitDusk();
        }
    }

    /// <summary>Darkens both sides of a wide screen, unless a page has it to itself.</summary>
    void FitDusk()
    {
        if (mask == null || dusk == null) return;

        bool holdsPages = this is PopupLayerController;
        var page = holdsPages ? FindPopupFromPool(Top?.ClassType) : null;
        dusk.Active = Screen.SideRoom < 1 || page?.IsSeeThrough != false;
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

    /// <summary>Closes the popup on top. Beside a pair, that is what the list has opened.</summary>
    void OnMaskClick()
    {
        bool isDetailAbove = levelAbove != null && levelAbove.PopupStack is [.., var top] && Columns.SparesDusk(levelAbove, top);
        var level = isDetailAbove ? levelAbove! : this;
        if (level.TopShown?.HasJustCome != true) level.PopBack(force: false);
    }

    void HideMasks()
    {
        mask.Alive?.Active = false;
        SetBlurActive(false);
    }
}
