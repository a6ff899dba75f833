namespace UI;

/// <summary>A progress bar with a plus button.</summary>
public class AddBtnBarWidget(SceneObject? root) : SliderBarWidget(root)
{
    BaseBtnWidget? addBtn;

    /// <summary>If no action is given, the button keeps its current one.</summary>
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
