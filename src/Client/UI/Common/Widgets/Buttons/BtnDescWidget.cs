namespace UI;

/// <summary>A button with a caption.</summary>
public class BtnDescWidget(SceneObject? root) : BaseBtnWidget(root)
{
    protected Text? desc;

    /// <param name="link">Underlines the caption.</param>
    public void SetData(string str, bool link = false)
    {
        WriteCaption(desc, str);
        if (desc.Alive?.SceneObject.Find<LackColor>() != null) LackColor.Show(desc, lacking: false);
        if (link) UIHelper.CreateLink(desc);
    }

    /// <summary>What a pack costs, in red while it is too dear, or that it is sold out.</summary>
    public void SetPrice(GiftItemData pack, string? caption = null)
    {
        SetData(caption ?? pack.GetPriceStr());
        LackColor.Show(desc, () => pack.IsTooDear);
    }

    public void SetDescVisible(bool visible) => desc.Alive?.SceneObject.Active = visible;

    /// <summary>Where the label belongs to a caption with a key, the key goes, or it would come back with the next showing.</summary>
    internal static void WriteCaption(Text? label, string text)
    {
        label.Alive?.SceneObject.Parent.Alive?.Find<UniformText>()?.Text = text;
        label.Alive?.Value = text;
    }

    protected override void OnInit() => desc = FirstOf<Text>("Text", "UniformText/txt1");
}

/// <summary>A button with a caption and a picture.</summary>
public class BtnIconWidget(SceneObject? root) : BaseBtnWidget(root)
{
    protected Image? icon;
    protected Text? desc;

    public void SetData(string str, bool showIcon)
    {
        SetData(str);
        icon.Alive?.Enabled = showIcon;
    }

    /// <summary>With the key -1 the picture stays.</summary>
    public void SetData(string str, int displayKey = -1, string forder = "Common", bool useNaticeSize = false)
    {
        BtnDescWidget.WriteCaption(desc, str);
        if (displayKey != -1) UIHelper.SetImage(icon, displayKey, forder, useNaticeSize);
    }

    public void ShowLack(Func<bool> lacking) => LackColor.Show(desc, lacking);

    /// <summary>Lets a picture with a listener of its own click the button too.</summary>
    public void SetImgClick()
    {
        clickListen = GetComponent<EventTriggerListener>("Img");
        clickListen.Alive?.onClick = OnClickBtn;
    }

    protected override void OnInit()
    {
        icon = FirstOf<Image>("Img", "Icon", "Text/Icon");
        desc = FirstOf<Text>("Text", "UniformText/txt1");
    }
}

/// <summary>A button that shows one of two pictures.</summary>
public class BtnIconChangeWidget(SceneObject? root) : BaseBtnWidget(root)
{
    [PopupField("Icon1", false)] Image? img1;
    [PopupField("Icon2", false)] Image? img2;

    bool firstIsNext = true;

    public void SetData(bool isNormal)
    {
        firstIsNext = isNormal;
        SetImage();
    }

    public override bool SetData()
    {
        SetData(isNormal: true);
        return true;
    }

    /// <summary>Shows the other picture.</summary>
    public void SetImage()
    {
        if ((firstIsNext ? img1 : img2) == null) return;

        img1.Alive?.Enabled = firstIsNext;
        img2.Alive?.Enabled = !firstIsNext;
        firstIsNext = !firstIsNext;
    }
}

/// <summary>The end of a task's row: Go, Claim, or a tick.</summary>
public class BtnGetGoWidget(SceneObject? root) : UIWidgetBase(root)
{
    [PopupField("Check", false)] Image? completeImg;

    BtnDescWidget? goBtn, getBtn;

    /// <summary>Both buttons run the one action.</summary>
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
