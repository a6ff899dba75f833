namespace DeepUI;

public abstract partial class PopupController
{
    SceneObject? mask, blur;
    PopupController? decoratedController, levelAbove;
    RawImage? blurImg;
    RenderTexture? blurBgRt;
    ScreenBlurEffect? uiBlurEffect;
    bool disableMasking, wantsBlur;

    /// <summary>Names the level below, whose mask gives way to this one's.</summary>
    public void DecorateInteractionMask(PopupController controller) => (decoratedController, controller.levelAbove) = (controller, this);

    /// <summary>Shows a blurred picture of the next frame behind the level, until another popup comes or this one goes.</summary>
    public void SetBlurActive(bool value)
    {
        wantsBlur = value && !disableMasking;
        if (wantsBlur)
        {
            uiBlurEffect.Alive?.EnableBlurRender(BlurType.ScreenShot, null, ShowBlur);
            return;
        }

        blurBgRt.Alive?.Return();
        blurBgRt = null;
        blur.Alive?.Active = false;
    }

    public void DisableMask()
    {
        disableMasking = true;
        HideMasks();
    }

    /// <summary>The mask comes back with the next popup.</summary>
    public void EnabelMask() => disableMasking = false;

    /// <summary>What the top request wants behind it; one that is still loading blocks the screen.</summary>
    PopupOverlayType TopOverlay => PopupStack is [.., var top]
        ? FindPopupFromPool(top.ClassType)?.OverlayType ?? PopupOverlayType.Mask
        : PopupOverlayType.None;

    /// <summary>After every change of what the level displays.</summary>
    void FitOverlay()
    {
        FitMasks();
        SetBlurActive(false);
    }

    /// <summary>Only the highest level that wants its mask shows it.</summary>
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
        }
    }

    void InitMasks(float distance)
    {
        mask = SceneObject.FindChild("Mask");
        blur = SceneObject.FindChild("Blur");
        blurImg = blur.Alive?.Find<RawImage>();
        uiBlurEffect = GameInstance.UICamera.Alive?.SceneObject.Find<ScreenBlurEffect>();
        foreach (var sheet in new[] { mask, blur })
        {
            if (sheet == null) continue;

            var canvas = sheet.Get<Canvas>();
            canvas.Mode = CanvasMode.Camera;
            canvas.Camera = GameInstance.UICamera;
            canvas.SortingLayer = sortingLayerID;
            canvas.SortingOrder = -1;
            canvas.PlaneDistance = distance;
            sheet.OnClick(OnMaskClick);
        }

        HideMasks();
    }

    void OnMaskClick() => PopBack(force: false);

    void HideMasks()
    {
        mask.Alive?.Active = false;
        SetBlurActive(false);
    }

    void ShowBlur(RenderTexture picture)
    {
        // The popup may have gone while the picture was being made.
        if (!wantsBlur || blurImg == null)
        {
            picture.Return();
            return;
        }

        blurBgRt.Alive?.Return();
        blurImg.Texture = blurBgRt = picture;
        blurImg.SceneObject.Active = true;
    }
}
