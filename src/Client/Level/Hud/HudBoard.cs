using UI.Utils;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/MainBtns")] public HudBoard Board;

    /// <summary>The column of buttons beside the board is folded into one.</summary>
    public bool showSingle { get; set; } = true;

    /// <inheritdoc cref="HudBoard.OnRefreshSkinRed"/>
    public void OnRefreshSkinRed() => Board.OnRefreshSkinRed();

    [Later("Board")] public void RefreshBtns() { }
    [Later("Board")] public void SetAutoImg() { }
}

/// <summary>The controls of the merge board: automatic merging, the boss button, the unlock panels, the way to the skins.</summary>
public sealed class HudBoard(SceneObject root) : HudPart(root)
{
    [PopupField("btns/BG/Compose")] SceneObject _autoComposeObj;
    [PopupField("btns/BG/SkinObjs")] SceneObject SkinBtnSceneObject;
    [PopupField("btns/BG/SkinObjs/ChangeSkinBtn/red/Text")] Text skinRedNum;

    [PopupEvent(TEventType.GameLevelChange)]
    [PopupEvent(TEventType.EraLevelUpAck)]
    public override void Refresh()
    {
        if (!IsBeingAnnounced("OpenComPoseLevel")) _autoComposeObj.Active = MenuOepnUtils.AutoMergeOpenState;
        if (!IsBeingAnnounced("OpenFreeScene")) SkinBtnSceneObject.Active = IsOpen("OpenFreeScene") && !Hud.showSingle;
        Hud.RefreshBtns();
    }

    /// <summary>How many skins are new.</summary>
    [PopupEvent(TEventType.RefreshSkinRed)]
    public void OnRefreshSkinRed() => ShowCount(skinRedNum, ShopSkinMgr.I.GetSkinRedCount());

    protected override void OnLoad()
    {
        SkinBtnSceneObject.Child("ChangeSkinBtn").OnClick(() => PopupManager.I.ShowPanel<UIChangeSkin>());
        Hud.SetAutoImg();
    }

    [PopupEvent(TEventType.ShopModuleRefresh)]
    void OnShopModuleRefresh(ShopModuleEnum module)
    {
        if (module is ShopModuleEnum.MonthCard or ShopModuleEnum.Icebreaking or ShopModuleEnum.AdShop) Hud.SetAutoImg();
    }
}
