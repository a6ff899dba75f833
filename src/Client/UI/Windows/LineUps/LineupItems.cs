namespace UI;

/// <summary>A place of a line-up or a hero to choose: a face, or what stands there without one.</summary>
public sealed class ChangeHeroItem : UIGridItem
{
    public SceneObject objHero = null!, objTag = null!, objBtnInfo = null!;
    public ScrollViewPro? scrollViewPro;
    public Action<HeroData?>? clickCallback;

    public HeroData? heroData { get; private set; }

    public void SetData(HeroData? hero)
    {
        heroData = hero;
        objHero.Active = hero != null;
        if (hero != null) UIHeroNewUtils.SetHeroItemData(objHero, hero);
    }

    /// <summary>Shows the hero at that place, or whether there could be one.</summary>
    /// <param name="place">From 0.</param>
    public void ShowPlace(HeroData? hero, int place)
    {
        SetData(hero);
        objTag.Active = hero == null;
        if (hero != null) return;

        bool isOpen = HeroPlaces.IsOpen(place);
        bool isNext = !isOpen && HeroPlaces.IsOpen(place - 1);
        objTag.Child("btnAdd").Active = isOpen;
        objTag.Child("btnCond").Active = isNext;
        objTag.Child("btnLock").Active = !isOpen && !isNext;
        if (isNext)
            objTag.Get<Text>("btnCond/labCond").Value = CUnlockConfig.GetUnlockStringByKey(HeroPlaces.KeyOf(place));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        objBtnInfo.OnClick(() => clickCallback?.Invoke(heroData));
        scrollViewPro.Alive?.FollowDragsOn(objBtnInfo);
    }
}

/// <summary>The four places of a line-up. The first is always open, the others come with the stages.</summary>
public static class HeroPlaces
{
    public const int Count = 4;

    public static string KeyOf(int place) => $"Unlock_Hero_Slot{place}";

    public static bool IsOpen(int place) => place <= 0 || MenuOepnUtils.CheckFuncOpenState(KeyOf(place));

    /// <summary>Leads to the choice of heroes, or from a place that isn't open yet to the eras.</summary>
    public static void Choose(int teamIndex, int place)
    {
        if (IsOpen(place))
            PopupManager.I.ShowLayer<UIChangeHero>(new UIChangeHero.CreateData { TeamIndex = teamIndex });
        else
            TaskUtils.JumpToEra();
    }
}

/// <summary>How many soldiers of one kind a line-up takes.</summary>
public sealed class ChangeSoldierItem : UIGridItem
{
    public sealed class Data
    {
        public int Index, SoldierType;
        public long MaxValue, CurValue;

        /// <summary>Hears the old and the wanted number, and gives the one that is possible.</summary>
        public Func<int, int, int>? CheckChangeValueCallback;

        public Action? ChangedValueCallback;
    }

    public sealed class SoldierIcon
    {
        public int typeID;
        public Picture? sp;
    }

    public SceneObject objSoldier = null!;
    public Text labName = null!, labQuality = null!;

    /// <summary>The badge behind the level, in another colour for each look.</summary>
    public Image imgQuality = null!;

    public Slider sliderNum = null!;
    public InputField inputNum = null!;
    public List<SoldierIcon> imgList = [];

    Data data = new();

    public int CurValue { get; private set; }
    public int SoldierType => data.SoldierType;
    public int MaxValue => (int)data.MaxValue;

    public override void InitData(object? data)
    {
        this.data = data as Data ?? new();
        int stored = CurValue = (int)this.data.CurValue;
        SceneObject.Name = $"Soldier{this.data.Index}";

        var kind = LEvolution.I.GetEvolutionData(SoldierType);
        labName.Value = LocalizationMgr.Get(kind.ConfigData?.FormationSoldierName ?? "");
        labQuality.Value = $"{kind.EvoLevel}";
        UIHelper.SetQualityPaper(imgQuality, kind.ConfigData?.SoldierPhaseIcon ?? 1);
        objSoldier.Get<Image>("SoldierIcon").Picture = imgList.Find(icon => icon.typeID == SoldierType)?.sp;
        sliderNum.Min = 0;
        sliderNum.Max = MaxValue; // where it stood for another line-up may be too far now, and then it moves
        SetValue(stored);
    }

    public void SetValue(int value)
    {
        value = Math.Clamp(value, 0, MaxValue);
        CurValue = data.CheckChangeValueCallback?.Invoke(CurValue, value) ?? value;
        Show();
        data.ChangedValueCallback?.Invoke();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        sliderNum.Changed = moved =>
        {
            if ((int)moved != CurValue) SetValue((int)moved);
        };
        inputNum.Ended = OnTyped;
    }

    void OnTyped(string typed)
    {
        string digits = typed.Replace(",", "");
        if (digits == "")
            SetValue(0);
        else if (int.TryParse(digits, out int number))
            SetValue(number);
        else
            Show();
    }

    void Show()
    {
        inputNum.Value = PublicFunc.FormatNumberThousands(CurValue);
        sliderNum.Value = CurValue;
    }
}

/// <summary>A row of a tree whose children can be folded away.</summary>
public sealed class TreeViewItem : Component
{
    public SceneObject? ObjBtn;

    public bool IsOpen { get; private set; } = true;
    public List<SceneObject> SubItemList { get; } = [];

    /// <summary>Where this row is folded away itself, so is what hangs on it.</summary>
    public void AddItem(SceneObject child)
    {
        child.Active = IsOpen && SceneObject.Active;
        SubItemList.Add(child);
        ShowButton();
    }

    public void Clear()
    {
        SubItemList.Clear();
        ShowButton();
    }

    public void SetToggle(bool isOpen)
    {
        IsOpen = isOpen;
        ShowChildren(isOpen);
    }

    protected override void OnCreate()
    {
        ObjBtn.Alive?.OnClick(() => SetToggle(!IsOpen));
        ShowButton();
    }

    protected override void OnEnable() => ShowChildren(IsOpen);

    protected override void OnDisable() => ShowChildren(false);

    void ShowChildren(bool shown)
    {
        foreach (var child in SubItemList) child.Alive?.Active = shown;
    }

    /// <summary>A row that is its own button stays.</summary>
    void ShowButton()
    {
        if (ObjBtn != SceneObject) ObjBtn.Alive?.Active = SubItemList.Count > 0;
    }
}
