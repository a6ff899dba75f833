namespace UI;

/// <summary>A command line for developers.</summary>
[Popup(Template)]
public sealed class UIGM : HistoricPopup
{
    internal const string Template = "Other/UI_GMCommand";

    [PopupField("Content/board/InputBar")] InputField inputText1;

    protected override void OnLoad()
    {
        sceneObject.Child("Content/title_bar/BtnClose").OnClick(Hide);
        sceneObject.Child("Content/board/BtnConfirm").OnClick(() => GMGameData.RunLine(inputText1.Value));
    }
}

/// <summary>Asks a developer for a number and runs a test with it. Ignores any other input.</summary>
public abstract class GMNumberWindow(string promptKey) : UIBase
{
    public override string assetPath => UIGM.Template;
    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;
    public override ESortingOrder SortingOrder => ESortingOrder.MaxOrder;
    public override int SortingLayer => CustomSortingLayer.Dialog;

    protected abstract void Execute(int number);

    protected override void OnLoad()
    {
        var input = sceneObject.Get<InputField>("Content/board/InputBar");
        input.SceneObject.Get<Text>("Txt").Value = LocalizationMgr.Get(promptKey);
        sceneObject.Child("Content/title_bar/BtnClose").OnClick(CloseSelf);
        sceneObject.Child("Content/board/BtnConfirm").OnClick(() =>
        {
            if (int.TryParse(input.Value, out int number)) Execute(number);
        });
    }
}

public sealed class UIGMItemFly() : GMNumberWindow("LC_GM_enter_item")
{
    protected override void Execute(int number) => WndMgr.GetProxy<UIObjectFly>()?.FlyItemEffect(new ItemData(number, 1));
}

public sealed class UIGMTask() : GMNumberWindow("LC_GM_enter_task")
{
    protected override void Execute(int number) => TaskUtils.GoTo(number, []);
}
