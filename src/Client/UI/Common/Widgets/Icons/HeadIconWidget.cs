namespace UI;

/// <summary>A player's portrait: one of the game's, or a picture of their own. Owners of the lasting month card wear a frame.</summary>
public class HeadIconWidget(SceneObject? root) : UIWidgetBase(root)
{
    [PopupField("Mask/Icon", mandatory: false)] Image? iconSys;
    [PopupField("customIcon", mandatory: false)] SceneObject? customObj;
    [PopupField("customIcon/Icon", mandatory: false)] RawImage? iconCustom;
    [PopupField("Frame", mandatory: false)] Image? frameImg;

    public RawImage? UrlIconShow => iconCustom;

    public static bool IsHaveForeverCard() => MonthCardMgr.I.GetHavaCard(MonthCardEnum.Forever);

    /// <param name="key">The avatar's id; with 0 the picture stays.</param>
    public void InitData(int key, bool isSelf = false, bool async = true)
    {
        Choose(custom: false, isSelf);
        UIHelper.RemoveComponent<LoadUrlHeadIcon>(iconCustom.Alive?.SceneObject);
        if (key <= 0) return;

        // A picture that has still to be loaded comes later.
        iconSys.Alive?.Picture = null;
        var avatar = key == ConfigID.DEFAULT_HEADDK ? CH<CPlayerAvatar>.RawList().FirstOrDefault() : CH<CPlayerAvatar>.I(key);
        UIHelper.SetImage(iconSys, avatar?.DisplayKey ?? ConfigID.DEFAULT_HEADDK, "PlayerHead", asyncMode: async);
    }

    public void InitData(string url, bool isSelf = false)
    {
        Choose(custom: true, isSelf);
        iconCustom.Alive?.SceneObject.GetOrAdd<LoadUrlHeadIcon>().Init(url);
    }

    public void InitData(UnifyPlayerHead? unifyPlayerHead, bool async = true)
    {
        if (unifyPlayerHead is not { } head) return;

        Show(head.avatarCfgID, head.useCustomHead, head.customHead, async);
        SetFrame(head.isForeverCard);
    }

    public void InitData(Icon? icon)
    {
        if (icon == null) return;

        Show(icon.cfgID, icon.useCustomHead, icon.customHead, async: true);
        SetFrame(icon.isForeverCard);
    }

    public void InitData(PlayerData playerData) =>
        Show(playerData.iconCfgID, playerData.useCustomHead, playerData.customHead, async: true);

    /// <summary>Shows no face while it isn't known whose it is: nobody wears somebody else's.</summary>
    public void Empty()
    {
        Choose(custom: false, isSelf: false);
        iconSys.Alive?.Picture = null;
        SetFrame(false);
    }

    public void SetFrame(bool isShow)
    {
        if (frameImg == null) return;

        frameImg.Enabled = isShow;
        if (isShow && frameImg.Picture == null) UIHelper.SetImage(frameImg, "frame/royal");
    }

    /// <summary>Sets what a click on an uploaded picture does. The game's own have no more to show.</summary>
    public void OnPictureClick(Action<RawImage> handler) => customObj.OnClick(() => handler(iconCustom!));

    /// <summary>Replaces the handlers of that kind.</summary>
    public void AddListener(EventTriggerType eventType, UIEvent handler) => rootObj.SetListener(eventType, handler);

    void Show(int avatarId, bool usesPicture, string? url, bool async)
    {
        if (usesPicture && !string.IsNullOrEmpty(url))
            InitData(url);
        else
            InitData(avatarId, isSelf: false, async);
    }

    void Choose(bool custom, bool isSelf)
    {
        customObj.Alive?.Active = custom;
        iconSys.Alive?.SceneObject.Active = !custom;
        if (isSelf) SetFrame(IsHaveForeverCard());
    }
}

/// <summary>A head icon that waits for its picture.</summary>
public sealed class HeadUIsToSet
{
    public SceneObject? headToSet;
}
