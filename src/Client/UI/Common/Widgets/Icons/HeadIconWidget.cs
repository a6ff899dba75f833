namespace UI;

/// <summary>A player's portrait, either from the game or uploaded. Owners of the permanent month card have a frame.</summary>
public class HeadIconWidget(SceneObject? root) : UIWidgetBase(root)
{
    [PopupField("Mask/Icon", mandatory: false)] Image? iconSys;
    [PopupField("customIcon", mandatory: false)] SceneObject? customObj;
    [PopupField("customIcon/Icon", mandatory: false)] RawImage? iconCustom;
    [PopupField("Frame", mandatory: false)] Image? frameImg;

    public RawImage? UrlIconShow => iconCustom;

    public static bool IsHaveForeverCard() => MonthCardMgr.I.GetHavaCard(MonthCardEnum.Forever);

    /// <param name="key">Id of the avatar. If it is 0 or less, the picture stays the same.</param>
    public void InitData(int key, bool isSelf = false, bool async = true)
    {
        Choose(custom: false, isSelf);
        UIHelper.RemoveComponent<LoadUrlHeadIcon>(iconCustom.Alive?.SceneObject);
        if (key <= 0) return;

        // Clear the old picture, since the new one may still have to be loaded.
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

    /// <summary>Shows no portrait until the player is known, so that no player appears with another's.</summary>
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

    /// <summary>Sets the action for clicks on an uploaded picture. Portraits from the game have nothing more to show.</summary>
    public void OnPictureClick(Action<RawImage> handler) => customObj.OnClick(() => handler(iconCustom!));

    /// <summary>Replaces all handlers of that type.</summary>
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

/// <summary>A portrait that is waiting for its picture.</summary>
public sealed class HeadUIsToSet
{
    public SceneObject? headToSet;
}
