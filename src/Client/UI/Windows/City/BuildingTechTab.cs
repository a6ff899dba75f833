namespace UI;

/// <summary>The tab of a page of technologies. It knows the names and pictures of all pages.</summary>
public sealed class BuildingTechTab : Component
{
    /// <summary>Takes the taps.</summary>
    public SceneObject Obj;

    public Animation Anim;
    public Image IconSelect, Icon;
    public Text Name;
    public List<Info> CfgList = [];

    int page;
    bool isSelect;

    /// <summary>Gets the page, when another tab was chosen before.</summary>
    public Action<int>? OnClickCallback { get; set; }

    /// <summary>A page that the template doesn't know keeps the tab's own look.</summary>
    public void SetInfo(int pageType)
    {
        page = pageType;
        Obj.OnClick(OnClickBtn);
        EventTriggerListener.Get(Obj).clickCD = true;
        if (CfgList.Find(known => known.Type == pageType) is not { } look) return;

        IconSelect.Picture = look.ImgSelect;
        Icon.Picture = look.Img;
        Name.Value = LocalizationMgr.Get(look.Name);
    }

    public void SetState(bool isSelectNow)
    {
        if (isSelect == isSelectNow) return;

        isSelect = isSelectNow;
        if (isSelect)
            Anim.PlayArrive();
        else
            Anim.PlayLeave();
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
        /// <summary>The page.</summary>
        public int Type;

        /// <summary>The key of its name.</summary>
        public string Name = "";

        public Picture? ImgSelect, Img;
    }
}
