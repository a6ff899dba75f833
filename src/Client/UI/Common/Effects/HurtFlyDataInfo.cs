using Skeln.Map;

namespace UI;

/// <summary>
/// The appearance of damage numbers by colour id, and the numbers themselves. A long fight shows hundreds of them, so they are reused.
/// </summary>
public sealed class HurtFlyDataInfo : Component
{
    const int MaxCount = 30;

    /// <summary>The visible numbers, oldest first.</summary>
    readonly List<HurtInfo> flying = [];
    readonly Stack<HurtInfo> waiting = [];

    /// <summary>Cached texts of recent numbers, since the same damage occurs again and again.</summary>
    readonly (int Number, string Text)[] texts = new (int, string)[256];

    public List<HurtParamData> hurtParamDatas = [];
    public RectTransform _activeTran;
    public SceneObject _flyTextModel;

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
        if (flying.Count == MaxCount) ReturnToPool(flying[0]);
        if (!waiting.TryPop(out var number))
            number = _flyTextModel.Clone(_activeTran.SceneObject).Get<HurtInfo>();
        flying.Add(number);

        var camera = isMap ? MapMgr.MapCamera : GameInstance.MainCamera;
        number.isMap = isMap;
        number.SetParam(data);
        number.SceneObject.Active = true;
        number.InitHurtInfo(UIHelper.LocalPoint(_activeTran, pos, camera), TextOf(num), color, isCrit);
    }

    /// <summary>Called when the numbers' window closes.</summary>
    public void ReturnAllToPool()
    {
        while (flying is [.., var newest]) ReturnToPool(newest);
    }

    protected override void OnUpdate()
    {
        for (int i = flying.Count - 1; i >= 0; i--)
            if (!flying[i].Advance(Clock.Delta)) ReturnToPool(flying[i]);
    }

    string TextOf(int num)
    {
        ref var cached = ref texts[num & texts.Length - 1];
        if (cached.Text == null || cached.Number != num) cached = (num, $"{num}");
        return cached.Text;
    }

    void ReturnToPool(HurtInfo number)
    {
        flying.Remove(number);
        number.SceneObject.Active = false;
        waiting.Push(number);
    }

    public sealed class HurtParamData
    {
        public int id;
        public int fontSize = 40;
        public Color color = Color.White;

        /// <summary>
        /// The fraction of the remaining distance covered in 1/30 of a second, over the number's lifetime. Without a curve, the number
        /// wavers upwards.
        /// </summary>
        public Curve? curve;

        /// <summary>In seconds. Only used together with a <see cref="curve"/>.</summary>
        public float aliveTime = 1.8f;

        /// <summary>How far the number rises, in units.</summary>
        public float endOffset = 100;

        /// <summary>How much the number swells at first, as a fraction of its size.</summary>
        public float scale = 1.2f;

        /// <summary>Seconds in which the number swells and shrinks back.</summary>
        public float scaleDuration = .3f;

        public bool IsFadeOut = true;
        public float FadeOutTime = 1;
    }
}
