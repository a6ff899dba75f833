namespace Dizi.UI;

/// <summary>The five entries at the foot of the formation game's main view and of its collection. Each screen has its own bar.</summary>
public sealed class UIMainBottom(SceneObject bar)
{
    public const string assetPath = "Common/MainBottom/Buttom";

    const int HeroJump = 1, ShopJump = 2;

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
        (string Name, Action Click)[] entries =
            [("Home", ClickHome), ("Shop", ClickShop), ("Heros", ClickHero), ("Headhunt", UIHelper.UnopenTips), ("Arena", UIHelper.UnopenTips)];
        foreach (var (place, (name, click)) in entries.Index())
        {
            Bind(bar.Child($"Buttom/{name}"), place != index, click);
            Bind(bar.Child($"Buttom/{name}1"), place == index, click);
        }
    }

    /// <summary>What <see cref="Close"/> runs.</summary>
    public void SetClickCallBack(Action clickAction) => clickCallBack = clickAction;

    public void Close()
    {
        var due = clickCallBack;
        (clickCallBack, nowPanelName) = (null, "");
        due?.Invoke();
    }

    static void Bind(SceneObject look, bool isShown, Action click)
    {
        look.Active = isShown;
        look.OnClick(() =>
        {
            AudioMgr.Instance.PlaySound(GameAudioID.ui_toggle);
            click();
        });
    }

    void ClickHome() => SwitchTo<UIMainView>();

    void ClickHero()
    {
        if (ClientJumpMgr.I.Jump(HeroJump)) SwitchTo<UIHero>();
    }

    void ClickShop()
    {
        if (ClientJumpMgr.I.Jump(ShopJump)) WndMgr.Hide(nowPanelName);
    }

    void SwitchTo<T>() where T : UIBase, new()
    {
        if (nowPanelName == typeof(T).Name) return;

        WndMgr.Hide(nowPanelName);
        WndMgr.Show<T>();
    }
}
