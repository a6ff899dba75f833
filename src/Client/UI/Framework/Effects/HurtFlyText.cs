using Common.Cache;
using Q5;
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
    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.Uncounted | WindowTraits.LetsNewsPass;
    public override int PanelId => HurtFlyDataInfo.PanelId;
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
        if (InitData is UIHurtFlyTextData data) ShowHurtNum(data.pos, data.num, data.color, data.isCrit, data.isMap);
    }

    protected override void OnShown() => UpdateData();

    protected override void OnHidden(bool isClearAll) => ObjectPoolManager.I.RecyclePanelIdAllCacheObject(PanelId);
}

/// <summary>The looks of damage numbers, by colour id.</summary>
public sealed class HurtFlyDataInfo : Component
{
    public const int PanelId = 11;

    const string _hurtFlyTextKey = "hurtFlyTextKey";

    static readonly Action<SceneObject> Recycle = FlyingThing.Recycler(PanelId, _hurtFlyTextKey);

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

    public HurtParamData? GetParamData(int colorId) => hurtParamDatas.FindLast(data => data.id == colorId);

    public void ShowHurtNum(Vector3 pos, int num, Color color, bool isCrit, HurtParamData? data, bool isMap = false)
    {
        var number = FlyingThing.Spawn<HurtInfo>(PanelId, _hurtFlyTextKey, _flyTextModel, _activeTran);
        number.isMap = isMap;
        number.SetParam(data);
        number.InitHurtInfo(UIHelper.LocalPoint(_activeTran, pos, isMap ? MapMgr.MapCamera : GameInstance.MainCamera), num, color, isCrit, Recycle);
    }

    public sealed class HurtParamData
    {
        public int id, fontSize = 40;
        public Color color = Color.White;

        /// <summary>The share of the remaining way that each frame goes, over the life. Without it the number wavers upwards.</summary>
        public Curve? curve;

        public float aliveTime = 1.8f, endOffset = 100;

        /// <summary>By how many times its size it swells at first, and for how long.</summary>
        public float scale = 1.2f, scaleDuration = .3f;

        public bool IsFadeOut = true;
        public float FadeOutTime = 1;
    }
}

/// <summary>One damage number.</summary>
public sealed class HurtInfo : FlyingThing
{
    const float CritSeconds = 1.8f, CritScale = 1.6f;

    static readonly HurtFlyDataInfo.HurtParamData Plain = new() { IsFadeOut = false };

    public Image? critImage;
    public Text hurtText = null!;
    public bool isMap;

    HurtFlyDataInfo.HurtParamData look = Plain;

    protected override bool IsInWrongView => IsWrongView(isMap);

    /// <summary>Null is the plain motion.</summary>
    public void SetParam(HurtFlyDataInfo.HurtParamData? data) => look = data ?? Plain;

    public void InitHurtInfo(Vector2 pos, int num, Color color, bool isCrit, Action<SceneObject>? action)
    {
        Put(pos, 1);
        (hurtText.Value, hurtText.Color, hurtText.FontSize) = ($"{num}", color, look.fontSize);
        critImage.Alive?.Enabled = isCrit;
        float life = isCrit ? CritSeconds : look.curve != null ? look.aliveTime : 1 + .8f * Random.Shared.NextSingle();
        Live(Steps(pos + new Vector2(0, look.endOffset), life, isCrit), action);
    }

    internal static bool IsWrongView(bool isMap) => WorldSwitchMgr.I.ShowWorldType == (isMap ? WorldTypeEnum.CITY : WorldTypeEnum.WORLD);

    /// <summary>A critical hit grows, holds for a second and shrinks away.</summary>
    static float CritSize(float age) => age < .3f ? float.Lerp(1, CritScale, age / .3f) : CritScale * Math.Min(1, (CritSeconds - age) / .5f);

    float Swell(float age) => age < look.scaleDuration ? 1 + look.scale * MathF.Sin(age / look.scaleDuration * MathF.PI) : 1;

    IEnumerator Steps(Vector2 end, float life, bool isCrit)
    {
        var group = SceneObject.GetOrAdd<CanvasGroup>();
        for (float age = 0; age < life; age += Clock.Delta)
        {
            float share = look.curve?.At(age / life) ?? 5 * Clock.Delta;
            float waver = look.curve == null ? 54 * Clock.Delta * MathF.Sin(age * MathF.PI) : 0;
            Put(Vector2.Lerp(Transform.LocalPosition.XY, end, Math.Min(share, 1)) + new Vector2(0, waver), isCrit ? CritSize(age) : Swell(age));
            group.Alpha = look.IsFadeOut ? Math.Min(1, (life - age) / look.FadeOutTime) : 1;
            yield return null;
        }
    }
}
