namespace UI;

/// <summary>Card of an alliance that is recruiting members.</summary>
sealed class SharedRecruitment(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Share/Grid")] RectTransform card;
    [PopupField("Share/Grid/Alliance/IconAllianceSymbol_q5")] SceneObject flag;
    [PopupField("Share/Grid/Content/Name")] Text title;
    [PopupField("Share/Grid/Content/Member/Text")] Text members;
    [PopupField("Share/Grid/Content/Power/Text")] Text power;
    [PopupField("Share/Grid/Content/Buttom/Text")] Text invitation;

    /// <summary>Size of the card in the template.</summary>
    Vector2 defaultSize;

    /// <summary>Height of the invitation in the template, which has room for two lines.</summary>
    float defaultHeight;

    /// <param name="room">Width available for the card.</param>
    public void Show(ShareAllianceRecruitData alliance, float room)
    {
        rootObj.Active = true;
        UIHelper.SetAllianceFlag(flag, alliance.flag);
        title.Value = Text.Plain(UIHelper.Tagged(alliance.nickName, alliance.Name));
        members.Value = $"{alliance.num}/{alliance.maxNum}";
        power.Value = PublicFunc.FormatNumber(alliance.power);
        invitation.Value = LocalizationMgr.Get("Union_Recruit_Text");
        Fit(room);
    }

    protected override void OnInit()
    {
        defaultSize = card.Size;
        defaultHeight = invitation.RectTransform.Size.Y;
    }

    /// <summary>If the card is narrower than in the template, gives the invitation an extra line.</summary>
    void Fit(float room)
    {
        float less = Math.Min(room - defaultSize.X, 0);
        float line = less < 0 ? defaultHeight / 2 : 0;
        card.Size = defaultSize + new Vector2(less, line);
        invitation.RectTransform.Size = invitation.RectTransform.Size with { Y = defaultHeight + line };
    }
}
