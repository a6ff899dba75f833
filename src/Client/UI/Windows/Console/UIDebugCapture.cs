using Skeln.Map;

namespace UI;

/// <summary>Takes screenshots of the map without the UI, optionally larger than the screen.</summary>
public sealed class UIDebugCapture(SceneObject root) : UIWidgetBase(root)
{
    const float MaxScale = 4;

    [PopupField("Dimensions")] Text txtDimensions;
    [PopupField("Scale/Slider")] Slider uiScale;
    [PopupField("ScaleValue")] Text scaleValue;
    [PopupField("FileName")] InputField uiName;
    [PopupField("Options/Crop")] Toggle uiCrop;
    [PopupField("Flash")] Image flash;

    public void Refresh()
    {
        ShowDimension();
        BtnRefreshName();
        flash.SceneObject.Active = false;
    }

    protected override void OnInit()
    {
        uiScale.Max = MaxScale;
        uiScale.Changed = _ => ShowDimension();
        rootObj.Child("Scale/BtnReduce").OnEachClick(() => uiScale.Value--);
        rootObj.Child("Scale/BtnAdd").OnEachClick(() => uiScale.Value++);
        rootObj.Child("BtnRefreshName").OnClick(BtnRefreshName);
        rootObj.Child("BtnScreenshot").OnClick(BtnScreenshot);
    }

    void ShowDimension()
    {
        int scale = (int)uiScale.Value;
        txtDimensions.Value = $"{scale * Screen.Width}x{scale * Screen.Height}px";
        scaleValue.Value = $"x{scale}";
    }

    void BtnRefreshName() => uiName.Value = Skeln.TechArtTool.CameraViewScreenshot.NewName();

    void BtnScreenshot()
    {
        if (MapMgr.MapCamera.Alive is not { } camera) return;

        string? file = Skeln.TechArtTool.CameraViewScreenshot.Save(camera, uiName.Value, (int)uiScale.Value, uiCrop.On);
        FloatTips.FloatMsg(file ?? LocalizationMgr.Get("GM_empty_picture"));
        if (file != null) Flash();
    }

    void Flash()
    {
        const float seconds = .4f;
        flash.SceneObject.Active = true;
        flash.Tint = Color.White;
        UIActionMgr.RunAction(flash.SceneObject, new FadeOut(seconds));
    }
}
