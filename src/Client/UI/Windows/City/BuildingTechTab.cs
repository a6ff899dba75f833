namespace UI;

/// <summary>Tab for a page of technologies. Contains the names and icons of all pages.</summary>
public sealed class BuildingTechTab : Component
{
    /// <summary>The node that receives clicks.</summary>
    public SceneObject Obj;

    public Animation Anim;
    public Image IconSelect, Icon;
    public Text Name;
    public List<Info> CfgList = [];

    int page;
    bool isSelect;

    /// <summary>Called with the page when the player switches to this tab.</summary>
    public Action<int>? OnClickCallback { get; set; }

    /// <summary>Shows the page's name and icon. A page unknown to the template keeps the default look.</summary>
    public void SetInfo(int pageType)
    {
        page = pageType;
        Obj.OnClick(OnClickBtn);
        EventTriggerListener.Get(Obj).clickCD = true;
        if (CfgList.Find(entry => entry.Type == pageType) is not { } config) return;

        IconSelect.Picture = config.ImgSelect;
        Icon.Picture = config.Img;
        Name.Value = LocalizationMgr.Get(config.Name);
    }

    public void SetState(bool isSelectNow)
    {
        if (isSelect == isSelectNow) return;

        isSelect = isSelectNow;
        if (isSelect)
            Anim.PlaySelect();
        else
            Anim.PlayDeselect();
    }

    void OnClickBtn()
    {
        if (isSelect)
        {
            Anim.PlayClick();
            return;
        }

        SetState(true);
        OnClickCallback?.Invoke(page);
    }

    public sealed class Info
    {
        /// <summary>Number of the page.</summary>
        public int Type;

        /// <summary>Localization key of the name.</summary>
        public string Name = "";

        public Picture? ImgSelect, Img;
    }
}
