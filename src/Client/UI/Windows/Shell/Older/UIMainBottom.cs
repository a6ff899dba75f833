namespace Dizi.UI;

/// <summary>Five buttons at the bottom of the stages' own home screen and of their collection. Each screen has its own bar.</summary>
public sealed class UIMainBottom(SceneObject bottomObj)
{
    public const string assetPath = "Common/MainBottom/Buttom";

    const int HeroJump = 1, ShopJump = 2;

    static readonly string[] entries = ["Home", "Shop", "Heros", "Headhunt", "Arena"];

    /// <summary>The buttons in their normal state.</summary>
    readonly SceneObject[] showObjList = [.. entries.Select(entry => bottomObj.Child($"Buttom/{entry}"))];

    /// <summary>The buttons in their selected state.</summary>
    readonly SceneObject[] show1ObjList = [.. entries.Select(entry => bottomObj.Child($"Buttom/{entry}1"))];

    string nowPanelName = "";
    Action? closeCallBack;

    public static UIMainBottom Creat(Transform parent)
    {
        var bar = ResourceMgr.LoadSceneObject(ResourceDict.UIWndQ5Dizi(assetPath))!;
        bar.Name = "MainBottom";
        bar.SetParent(parent.SceneObject, keepPlace: false);
        return new(bar);
    }

    /// <summary>Selects the button at the given index, and sets the name of the current window.</summary>
    public void Show(int index, string panelName)
    {
        nowPanelName = panelName;
        SetImageShow(index);
        SetAddListener();
    }

    /// <summary>Sets a callback for the next call of <see cref="Close"/>.</summary>
    public void SetClickCallBack(Action clickAction) => closeCallBack = clickAction;

    public void Close()
    {
        var due = closeCallBack;
        closeCallBack = null;
        nowPanelName = "";
        due?.Invoke();
    }

    static void ClickHeadhunt() => UIHelper.UnopenTips();

    static void ClickArena() => UIHelper.UnopenTips();

    void SetImageShow(int index)
    {
        for (int i = 0; i < entries.Length; i++)
        {
            showObjList[i].Active = i != index;
            show1ObjList[i].Active = i == index;
        }
    }

    void SetAddListener()
    {
        Action[] clicks = [ClickHome, ClickShop, ClickHero, ClickHeadhunt, ClickArena];
        foreach (var (button, click) in showObjList.Zip(clicks).Concat(show1ObjList.Zip(clicks)))
        {
            button.OnClick(() =>
            {
                AudioMgr.Instance.PlaySound(GameAudioID.ui_toggle);
                click();
            });
        }
    }

    void ClickHome()
    {
        if (CloseOtherWin(nameof(UIMainView))) WndMgr.Show<UIMainView>();
    }

    /// <summary>Closes the current window if the jump to the shop is allowed.</summary>
    void ClickShop()
    {
        if (ClientJumpMgr.I.Jump(ShopJump)) CloseOtherWin("UIShop");
    }

    void ClickHero()
    {
        if (ClientJumpMgr.I.Jump(HeroJump) && CloseOtherWin(nameof(UIHero))) WndMgr.Show<UIHero>();
    }

    /// <summary>Closes the current window to make room for another. Returns false if that is already the current one.</summary>
    bool CloseOtherWin(string panelName)
    {
        if (nowPanelName == panelName) return false;

        WndMgr.Hide(nowPanelName);
        return true;
    }
}
