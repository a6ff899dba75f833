namespace UI;

/// <summary>Sets how many soldiers of one kind a line-up gets.</summary>
public sealed class ChangeSoldierItem : UIGridItem
{
    public sealed class Data
    {
        public int Index, SoldierType;
        public long MaxValue, CurValue;

        /// <summary>Called with the old and the requested number. Returns the number that is possible.</summary>
        public Func<int, int, int>? CheckChangeValueCallback;

        public Action? ChangedValueCallback;
    }

    public sealed class SoldierIcon
    {
        public int typeID;
        public Picture? sp;
    }

    public SceneObject objSoldier;
    public Text labName, labQuality;

    /// <summary>Badge behind the level. Its colour depends on the soldier's look.</summary>
    public Image imgQuality;

    public Slider sliderNum;
    public InputField inputNum;
    public List<SoldierIcon> imgList = [];

    Data shown = new();

    public int CurValue { get; private set; }
    public int SoldierType => shown.SoldierType;
    public int MaxValue => (int)shown.MaxValue;

    public override void InitData(object? data)
    {
        shown = data as Data ?? new();
        int stored = (int)shown.CurValue;
        CurValue = stored;
        SceneObject.Name = $"Soldier{shown.Index}";

        var kind = LEvolution.I.GetEvolutionData(SoldierType);
        labName.Value = LocalizationMgr.Get(kind.ConfigData?.FormationSoldierName ?? "");
        labQuality.Value = $"{kind.EvoLevel}";
        UIHelper.SetQualityPaper(imgQuality, kind.ConfigData?.SoldierPhaseIcon ?? 1);
        objSoldier.Get<Image>("SoldierIcon").Picture = imgList.Find(icon => icon.typeID == SoldierType)?.sp;
        sliderNum.Min = 0;

        // If the slider's value is above the new maximum, it is clamped here, which also changes CurValue.
        sliderNum.Max = MaxValue;
        SetValue(stored);
    }

    public void SetValue(int value)
    {
        value = Math.Clamp(value, 0, MaxValue);
        CurValue = shown.CheckChangeValueCallback?.Invoke(CurValue, value) ?? value;
        Show();
        shown.ChangedValueCallback?.Invoke();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        sliderNum.Changed = moved =>
        {
            if ((int)moved != CurValue) SetValue((int)moved);
        };
        inputNum.Ended = OnInputEnded;
    }

    void OnInputEnded(string typed)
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
