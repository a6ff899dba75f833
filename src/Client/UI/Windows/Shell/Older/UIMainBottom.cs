namespace Dizi.UI;

/// <summary>The five entries at the foot of the formation game's main view and of its collection. Each screen has its own bar.</summary>
public sealed class UIMainBottom(SceneObject bottomObj)
{
    public const string assetPath = "Common/MainBottom/Buttom";

    const int HeroJump = 1, ShopJump = 2;

    static readonly string[] entries = ["Home", "Shop", "Heros", "Headhunt", "Arena"];

    /// <summary>The entries as they look while they aren't selected.</summary>
    readonly SceneObject[] showObjList = [.. entries.Select(entry => bottomObj.Child($"Buttom/{entry}"))];

    /// <summary>The same entries as they look while they are.</summary>
    readonly SceneObject[] show1ObjList = [.. entries.Select(entry => bottomObj.Child($"Buttom/{entry}1"))];

    string nowPanelName = "";
    Action? clickCallBack;

    public static UIMainBottom Creat(Transform parent)
    {
        var bar = ResourceMgr.LoadSceneObject(ResourceDict.UIWndQ5Dizi(assetPath))!;
        bar.Name = "MainBottom";
        bar.SetParent(parent.SceneObject, keepPlace: false);
        return new(bar);
    }

    /// <summary>Selects an entry, counted from 0, for the window of that name.</summary>
    public void Show(int index, string panelName)
    {
        nowPanelName = panelName;
        SetImageShow(index);
        SetAddListener();
    }

    /// <summary>Sets what <see cref="Close"/> runs, once.</summary>
    public void SetClickCallBack(Action clickAction) => clickCallBack = clickAction;

    public void Close()
    {
        var due = clickCallBack;
        clickCallBack = null;
        nowPanelName = "";
        due?.Invoke();
    }

    static void ClickTask() => UIHelper.UnopenTips();

    static void ClickColiseum() => UIHelper.UnopenTips();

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
        Action[] clicks = [ClickHome, ClickShop, ClickHero, ClickTask, ClickColiseum];
        foreach (var (look, click) in showObjList.Zip(clicks).Concat(show1ObjList.Zip(clicks)))
        {
            look.OnClick(() =>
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

    /// <summary>Makes way for the shop's screen, which the jump opens.</summary>
    void ClickShop()
    {
        if (ClientJumpMgr.I.Jump(ShopJump)) CloseOtherWin("UIShop");
    }

    void ClickHero()
    {
        if (ClientJumpMgr.I.Jump(HeroJump) && CloseOtherWin(nameof(UIHero))) WndMgr.Show<UIHero>();
    }

    /// <summary>Makes way for the window of that name; false if that is the bar's own.</summary>
    bool CloseOtherWin(string panelName)
    {
        if (nowPanelName == panelName) return false;

        WndMgr.Hide(nowPanelName);
        return true;
    }
}
