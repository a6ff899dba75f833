namespace UI;

/// <summary>The tab of a page of technologies. It knows the names and pictures of all pages.</summary>
public sealed class BuildingTechTab : Component
{
    /// <summary>Takes the taps.</summary>
    public SceneObject Obj = null!;

    public Animation Anim = null!;
    public Image IconSelect = null!, Icon = null!;
    public Text Name = null!;
    public List<Info> CfgList = [];

    int type;
    bool isSelect;

    /// <summary>Gets the page, when another tab was chosen before.</summary>
    public Action<int>? OnClickCallback { get; set; }

    /// <summary>A page that the template doesn't know keeps the tab's own look.</summary>
    public void SetInfo(int type)
    {
        this.type = type;
        Obj.OnClick(OnClickBtn);
        EventTriggerListener.Get(Obj).clickCD = true;
        if (CfgList.Find(page => page.Type == type) is not { } look) return;

        IconSelect.Picture = look.ImgSelect;
        Icon.Picture = look.Img;
        Name.Value = LocalizationMgr.Get(look.Name);
    }

    public void SetState(bool isSelect)
    {
        if (isSelect == this.isSelect) return;

        this.isSelect = isSelect;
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
        OnClickCallback?.Invoke(type);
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
