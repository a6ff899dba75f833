namespace UI;

/// <summary>The end of a task's row: a Go button, a Claim button or a tick.</summary>
public class BtnGetGoWidget(SceneObject? root) : UIWidgetBase(root)
{
    [PopupField("Check", mandatory: false)] Image? completeImg;

    BtnDescWidget? goBtn, getBtn;

    /// <summary>Shows the button for the quest's state. Both buttons run the same action.</summary>
    public void SetData(QuestState state, Action<object[]>? btnCallBack)
    {
        goBtn?.SetRootVisible(state == QuestStateGoOn);
        getBtn?.SetRootVisible(state == QuestStateFinish);
        completeImg.Alive?.Enabled = state == QuestStateReward;
        goBtn?.SetBtnClickCallBack(btnCallBack);
        getBtn?.SetBtnClickCallBack(btnCallBack);
    }

    protected override void OnInit()
    {
        goBtn = new(GetChild("ButtonBlu"));
        goBtn.SetData(LocalizationMgr.Get("Quest_Go_Btn"));
        getBtn = new(GetChild("ButtonYe"));
        getBtn.SetData(LocalizationMgr.Get("Quest_Collect_Btn"));
    }
}
