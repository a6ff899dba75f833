namespace UI;

/// <summary>An older card that flies out of a chest, replaced by <see cref="AnimItemNewWidget"/>. Nothing shows it.</summary>
public class IconWidget(SceneObject? root) : UIWidgetBase(root)
{
    const string FlightClip = "icon_chuka_card";

    static readonly (string Path, int Quality)[] glows =
    [
        ("ui_card_green", 1), ("ui_card_blue", 2),
        ("ui_card_purple", 3), ("ui_card_purple_follow", 3),
        ("ui_card_orange", 4), ("ui_card_orange_follow", 4),
    ];

    /// <summary>Methods that the flight calls on the card's components, with the fraction of its length at which it does so.</summary>
    static readonly (float Share, string Method)[] flightEvents =
        [(.2f, "CardFlyEnd3"), (.45f, "CardFlyEnd2"), (5 / 6f, "CardFlyEnd4"), (.85f, "CardFlyEnd"), (.99f, "CardFlyEnd1")];

    [PopupField("HighLight", mandatory: false)] Image? quality;
    [PopupField("Num", mandatory: false)] Text? desc;
    [PopupField("", mandatory: false)] Animation? anim;
    [PopupField("Card_di", mandatory: false)] Image? cardSide1;
    [PopupField("Card_add", mandatory: false)] Image? cardSide2;

    Image? icon;

    /// <param name="name">A text key.</param>
    public void SetData(int iconDisplayerKey, string name, string folder = "")
    {
        UIHelper.SetImage(icon, iconDisplayerKey, folder, asyncMode: false);
        SetCountDesc(LocalizationMgr.Get(name));
    }

    public void SetQuality(int qualityKey, string folder = "Common")
    {
        int displayKey = UIHelper.GetDisplayKeyByQuality(qualityKey, UIHelper.QualityImgSourceEnum.IconBg1);
        UIHelper.SetImage(quality, displayKey, folder, asyncMode: false);
    }

    public void SetEffVisible(int quality)
    {
        foreach (var glow in glows)
            GetChild("HighLight/" + glow.Path).Alive?.Active = glow.Quality == quality;
    }

    public void SetCardSideData(int sideDisplayKey)
    {
        UIHelper.SetImage(cardSide1, sideDisplayKey, "Shop", asyncMode: false);
        UIHelper.SetImage(cardSide2, sideDisplayKey, "Shop", asyncMode: false);
    }

    public void SetCountDesc(string count) => desc.Alive?.Value = count;

    /// <summary>Shows the card and starts its flight.</summary>
    public void PlayAnim()
    {
        if (anim.Alive?.Find(FlightClip) is not { } flight) return;

        foreach (var (share, method) in flightEvents) flight.Clip.AddEvent(share * flight.Length, method);

        SetRootVisible(true);
        PlayAnim(FlightClip);
        flight.Time = 0;
        anim!.ApplyPose();
    }

    public void PlayAnim(string animName) => anim.Alive?.Play(animName);

    /// <summary>Shows the card at the end of its flight.</summary>
    public void PlayerAnimEnd()
    {
        SetRootVisible(true);
        if (anim.Alive?.Find(FlightClip) is not { } flight) return;

        flight.Time = flight.Length;
        anim!.ApplyPose();
    }

    protected override void OnInit() => icon = FindFirst<Image>("SkillCard", "Card");
}
