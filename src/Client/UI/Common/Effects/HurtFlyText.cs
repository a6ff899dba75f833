using Skeln.Map;

namespace UI;

public sealed class UIHurtFlyTextData : UIData
{
    public Vector3 pos;
    public int num, color;
    public bool isCrit, isMap;
}

/// <summary>The damage numbers over the level and over battles on the map; thirty at most.</summary>
public sealed class HurtFlyText : SpecialSortingUI
{
    [PopupField("")] HurtFlyDataInfo hurtFlyDataInfo;

    public HurtFlyText() => mSortingOrder = -1;

    public override string assetPath => "HurtFlyText/UIHurtFlyText";
    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.Uncounted;
    public override int PanelId => 11;
    public override int PlanDistance => 300;
    public override bool MissIfPop => true;
    public override int SortingLayer => CustomSortingLayer.SceneEffect;
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    /// <summary>Nothing shows under a popup, or in the view that the point doesn't belong to.</summary>
    public void ShowHurtNum(Vector3 pos, int num, int colorId, bool isCrit = false, bool isMap = false)
    {
        if (!IsShow || PopupManager.I.AnyPopup || HurtInfo.IsWrongView(isMap)) return;

        var look = hurtFlyDataInfo.GetParamData(colorId);
        hurtFlyDataInfo.ShowHurtNum(pos, num, look?.color ?? HurtFlyDataInfo.GetOldColor(colorId), isCrit, look, isMap);
    }

    public void UpdateData()
    {
        if (InitData is UIHurtFlyTextData data)
            ShowHurtNum(data.pos, data.num, data.color, data.isCrit, data.isMap);
    }

    protected override void OnShown() => UpdateData();

    protected override void OnHidden(bool isClearAll) => hurtFlyDataInfo.TakeBackAll();
}

/// <summary>
/// The looks of damage numbers, by colour id, and the numbers themselves. In a long fight they come by the hundred, so all are used again.
/// </summary>
public sealed class HurtFlyDataInfo : Component
{
    const int Most = 30;

    /// <summary>The oldest comes first.</summary>
    readonly List<HurtInfo> flying = [];
    readonly Stack<HurtInfo> waiting = [];

    /// <summary>Texts of recent numbers: the same blow takes the same again and again.</summary>
    readonly (int Number, string Text)[] texts = new (int, string)[256];

    public List<HurtParamData> hurtParamDatas = [];
    public RectTransform _activeTran = null!;
    public SceneObject _flyTextModel = null!;

    /// <summary>The colours of ids that have no record.</summary>
    public static Color GetOldColor(int colorId) => colorId switch
    {
        ColorConst.DEFAULT_HURT_COLOR => ColorConst.DEFAULT_HURT_COLOR_OLD,
        ColorConst.RANGE_HURT_COLOR => ColorConst.RANGE_HURT_COLOR_OLD,
        ColorConst.BUFF_SLOW_DOWN_COLOR => ColorConst.BUFF_SLOW_DOWN_SPRITE_COLOR,
        ColorConst.BUFF_POISON_COLOR => ColorConst.BUFF_POISON_SPRITE_COLOR,
        _ => Color.White,
    };

    public HurtParamData? GetParamData(int colorId)
    {
        for (int i = hurtParamDatas.Count - 1; i >= 0; i--)
            if (hurtParamDatas[i].id == colorId) return hurtParamDatas[i];
        return null;
    }

    public void ShowHurtNum(Vector3 pos, int num, Color color, bool isCrit, HurtParamData? data, bool isMap = false)
    {
        if (flying.Count == Most) TakeBack(flying[0]);
        if (!waiting.TryPop(out var number))
            number = _flyTextModel.Clone(_activeTran.SceneObject).Get<HurtInfo>();
        flying.Add(number);

        number.isMap = isMap;
        number.SetParam(data);
        number.SceneObject.Active = true;
        number.InitHurtInfo(
            UIHelper.LocalPoint(_activeTran, pos, isMap ? MapMgr.MapCamera : GameInstance.MainCamera), TextOf(num), color, isCrit);
    }

    /// <summary>Their time is over, or the view has changed.</summary>
    public void TakeBackAll()
    {
        while (flying is [.., var newest]) TakeBack(newest);
    }

    protected override void OnUpdate()
    {
        for (int i = flying.Count - 1; i >= 0; i--)
            if (!flying[i].Advance(Clock.Delta)) TakeBack(flying[i]);
    }

    string TextOf(int num)
    {
        ref var known = ref texts[num & texts.Length - 1];
        if (known.Text == null || known.Number != num) known = (num, $"{num}");
        return known.Text;
    }

    void TakeBack(HurtInfo number)
    {
        flying.Remove(number);
        number.SceneObject.Active = false;
        waiting.Push(number);
    }

    public sealed class HurtParamData
    {
        public int id, fontSize = 40;
        public Color color = Color.White;

        /// <summary>
        /// The share of the remaining way that a thirtieth of a second goes, over the life. Without it the number wavers upwards.
        /// </summary>
        public Curve? curve;

        public float aliveTime = 1.8f, endOffset = 100;

        /// <summary>How much the number swells at first, as a share of its size, and for how many seconds.</summary>
        public float scale = 1.2f, scaleDuration = .3f;

        public bool IsFadeOut = true;
        public float FadeOutTime = 1;
    }
}

/// <summary>One damage number. It moves by itself as long as it lives.</summary>
public sealed class HurtInfo : Component
{
    const float CritSeconds = 1.8f, CritScale = 1.6f;

    static readonly HurtFlyDataInfo.HurtParamData plain = new() { IsFadeOut = false };

    public Image? critImage;
    public Text hurtText = null!;
    public bool isMap;

    HurtFlyDataInfo.HurtParamData look = plain;
    CanvasGroup group = null!;
    Vector2 end;
    float age, life;
    bool isCritical;

    /// <summary>Null is the plain motion.</summary>
    public void SetParam(HurtFlyDataInfo.HurtParamData? data) => look = data ?? plain;

    public void InitHurtInfo(Vector2 pos, string num, Color color, bool isCrit)
    {
        hurtText.Value = num;
        hurtText.Color = color;
        hurtText.FontSize = look.fontSize;
        critImage.Alive?.Enabled = isCrit;

        isCritical = isCrit;
        life = isCrit ? CritSeconds
            : look.curve != null ? look.aliveTime
            : 1 + .8f * Random.Shared.NextSingle();
        end = pos + new Vector2(0, look.endOffset);
        age = 0;
        Put(pos);
    }

    internal static bool IsWrongView(bool isMap) => WorldSwitchMgr.I.ShowWorldType == (isMap ? WorldTypeEnum.CITY : WorldTypeEnum.WORLD);

    /// <summary>False when its time is over, or its view has gone.</summary>
    internal bool Advance(float seconds)
    {
        age += seconds;
        if (age >= life || IsWrongView(isMap)) return false;

        float share = look.curve is { } curve ? 1 - MathF.Pow(1 - curve.At(age / life), 30 * seconds) : 5 * seconds;
        float waver = look.curve == null ? 54 * seconds * MathF.Sin(age * MathF.PI) : 0;
        Put(Vector2.Lerp(Transform.LocalPosition.XY, end, Math.Min(share, 1)) + new Vector2(0, waver));
        return true;
    }

    protected override void OnCreate() => group = SceneObject.GetOrAdd<CanvasGroup>();

    /// <summary>A critical hit grows, holds for a second and shrinks away.</summary>
    static float CritSize(float age) =>
        age < .3f ? float.Lerp(1, CritScale, age / .3f) : CritScale * Math.Min(1, (CritSeconds - age) / .5f);

    float Swell(float age) => age < look.scaleDuration ? 1 + look.scale * MathF.Sin(age / look.scaleDuration * MathF.PI) : 1;

    void Put(Vector2 place)
    {
        Transform.LocalPosition = new(place, 0);
        Transform.LocalScale = new(isCritical ? CritSize(age) : Swell(age));
        group.Alpha = look.IsFadeOut ? Math.Min(1, (life - age) / look.FadeOutTime) : 1;
    }
}
