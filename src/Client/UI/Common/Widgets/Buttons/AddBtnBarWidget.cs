namespace UI;

/// <summary>A progress bar with a plus button.</summary>
public class AddBtnBarWidget(SceneObject? root) : SliderBarWidget(root)
{
    BaseBtnWidget? addBtn;

    /// <summary>Without an action the button keeps the one it has.</summary>
    public void SetData(float value, string title, bool isFull, Action? onclickAdd)
    {
        SetData(value, title, isFull);
        if (onclickAdd != null) addBtn?.SetBtnClickCallBack(onclickAdd);
    }

    protected override void OnInit()
    {
        base.OnInit();
        addBtn = new(GetChild("AddBtn"));
    }
}
