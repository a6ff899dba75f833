namespace UI;

/// <summary>Starts the small effect windows, and keeps those that have ended for the next time.</summary>
public static class UIIconEffectMgr
{
    const int MostKept = 50;

    static readonly List<UIIconEffect> iconPool = [];
    static readonly List<UITxtEffect> txtPool = [];
    static readonly List<UIParticleEffect> particlePool = [];

    /// <summary>Icons pop out of a point and fall to another.</summary>
    public static void CreateIconEffect(long displayKey, int num, Vector3 startPos, Vector3 endPos, bool needRotation = false)
    {
        var data = new UIIconEffect.IconEffData { DisplayKey = displayKey, Start = startPos, End = endPos, NeedRotation = needRotation };
        Start(iconPool, num, data, () => new(data));
    }

    /// <summary>A note of two lines, each an icon with a text; both lists need two entries.</summary>
    public static void CreateIconTxtEffect(IReadOnlyList<long> displayKeys, IReadOnlyList<string> descs, Vector2 pos)
    {
        var data = new UITxtEffect.TxtIconData { Pos = new(pos, 0) };
        if (displayKeys.Count >= 2)
        {
            data.DisplayKey1 = displayKeys[0];
            data.DisplayKey2 = displayKeys[1];
        }

        if (descs.Count >= 2)
        {
            data.Txt1 = descs[0];
            data.Txt2 = descs[1];
        }

        Start(txtPool, 1, data, () => new(data));
    }

    /// <summary>A light moves from one point to another.</summary>
    public static void CreateUIParticleEffect(Vector3 startPos, Vector3 endPos)
    {
        var data = new UIParticleEffect.ParticleEffectData { Start = startPos, End = endPos };
        Start(particlePool, 1, data, () => new(data));
    }

    public static void ClearIconPool() => Clear(iconPool);

    public static void ClearTxtPool() => Clear(txtPool);

    public static void ClearParticlePool() => Clear(particlePool);

    static void Start<T>(List<T> pool, int count, UIData data, Func<T> create) where T : EffectWindow
    {
        pool.RemoveAll(effect => effect.sceneObject == null);
        if (pool.Count > MostKept) Clear(pool);
        for (int i = 0; i < count; i++)
        {
            if (pool.Find(effect => !effect.Used) is { } idle)
                idle.ResetData(data);
            else
                pool.Add(create());
        }
    }

    static void Clear<T>(List<T> pool) where T : EffectWindow
    {
        foreach (var effect in pool) effect.Destroy(isHideAll: true);
        pool.Clear();
    }
}

/// <summary>A window that the manager doesn't know: it plays once with its data, and hides.</summary>
public abstract class EffectWindow(UIData data) : UIBase(data)
{
    /// <summary>Milliseconds since the start.</summary>
    float timer;

    public override bool SyncLoad => true;
    public override bool IsPopup => true;
    public override bool UseDefaultUIRoot => false;
    public override ESortingOrder SortingOrder => ESortingOrder.CommonTopUi;

    public bool Used => Showed;

    public void ResetData(UIData data)
    {
        ResetInitData(data);
        IconShow();
    }

    public void IconShow() => Show();

    public void IconHide() => Hide(isClearAll: true);

    /// <summary>Shows the state at a time in milliseconds; false when it is over.</summary>
    protected abstract bool Play(float time);

    protected Vector2 Local(Vector3 worldPoint) => rectTransform.ToLocal(worldPoint).XY;

    protected override void OnShown()
    {
        timer = 0;
        UpdateEnable = true;
        rectTransform.LayoutNow();
        Refresh();
    }

    protected override void Update(float deltaTime)
    {
        if (sceneObject == null || !Play(timer += 1000 * deltaTime)) IconHide();
    }
}

/// <summary>An icon that pops out, lingers for a moment of its own and falls to the end.</summary>
public sealed class UIIconEffect(UIIconEffect.IconEffData data) : EffectWindow(data)
{
    [PopupField("centre")] RectTransform root;
    [PopupField("centre")] Animation anim;
    [PopupField("centre/sp_icon")] Image image;

    Vector2 start;
    float wait;

    public override string assetPath => "Public/uiFlyIcon";

    IconEffData Data => (IconEffData)InitData!;

    /// <summary>The further an icon is pushed to the side, the less it may rise.</summary>
    public static Vector2 GetOffsetByDegree(int angle)
    {
        float x = (90 - angle) / 3f;
        return new(x, Random.Shared.NextSingle() * (50 - 5 * Math.Abs(x) / 3));
    }

    public override void Refresh()
    {
        int angle = Data.NeedRotation ? Random.Shared.Next(180) : 0;
        root.LocalEuler = new(0, 0, angle);
        root.AnchoredPosition = start = Local(Data.Start) + GetOffsetByDegree(angle);
        UIHelper.SetImage(image, $"{Data.DisplayKey}", "", asyncMode: false);
        wait = Data.Delay + Random.Shared.NextSingle() * anim.Clips[0].Length * 1000;
        anim.Play();
    }

    protected override bool Play(float time)
    {
        float share = Math.Clamp((time - wait) / Data.Move, 0, 1);
        root.AnchoredPosition = Vector2.Lerp(start, Local(Data.End), share * share);
        return share < 1;
    }

    public sealed class IconEffData : UIParticleEffect.ParticleEffectData
    {
        public long DisplayKey;
        public bool NeedRotation;
    }
}

/// <summary>A light that moves in a straight line.</summary>
public sealed class UIParticleEffect(UIParticleEffect.ParticleEffectData data) : EffectWindow(data)
{
    [PopupField("reward_light_01")] RectTransform root;

    public override string assetPath => "Other/reward_light_01";

    public override void Refresh() => Play(0);

    protected override bool Play(float time)
    {
        var way = (ParticleEffectData)InitData!;
        float share = Math.Clamp((time - way.Delay) / way.Move, 0, 1);
        root.AnchoredPosition = Local(Vector3.Lerp(way.Start, way.End, share));
        return share < 1;
    }

    public class ParticleEffectData : UIData
    {
        public Vector3 Start, End;

        /// <summary>In milliseconds.</summary>
        public float Delay, Move = 500;
    }
}

/// <summary>A note of what has been collected, for one second.</summary>
public sealed class UITxtEffect(UITxtEffect.TxtIconData data) : EffectWindow(data)
{
    const float DURATION = 1000;

    [PopupField("Animation")] RectTransform note;
    [PopupField("Animation/Cont1/Txt1")] Text text1;
    [PopupField("Animation/Cont2/Txt1")] Text text2;
    [PopupField("Animation/Cont1/Txt1/Icon1")] Image icon1;
    [PopupField("Animation/Cont2/Txt1/Icon1")] Image icon2;

    public override string assetPath => "Other/UIMainRssCollect";

    public override void Refresh()
    {
        var lines = (TxtIconData)InitData!;
        note.AnchoredPosition = Local(lines.Pos);
        ShowLine(text1, icon1, lines.DisplayKey1, lines.Txt1);
        ShowLine(text2, icon2, lines.DisplayKey2, lines.Txt2);
    }

    protected override bool Play(float time) => time <= DURATION;

    static void ShowLine(Text label, Image icon, long displayKey, string text)
    {
        label.SceneObject.Parent!.Active = displayKey != 0;
        label.Value = text;
        if (displayKey != 0) UIHelper.SetImage(icon, $"{displayKey}", "");
    }

    public sealed class TxtIconData : UIData
    {
        public long DisplayKey1, DisplayKey2;
        public string Txt1 = "", Txt2 = "";
        public Vector3 Pos;
    }
}
