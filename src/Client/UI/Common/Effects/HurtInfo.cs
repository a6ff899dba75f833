namespace UI;

/// <summary>A damage number.</summary>
public sealed class HurtInfo : Component
{
    const float CritSeconds = 1.8f;
    const float CritScale = 1.6f;

    static readonly HurtFlyDataInfo.HurtParamData plain = new() { IsFadeOut = false };

    public Image? critImage;
    public Text hurtText;
    public bool isMap;

    HurtFlyDataInfo.HurtParamData look = plain;
    CanvasGroup group = null!;
    Vector2 end;
    float age, life;
    bool isCritical;

    /// <summary>Null selects the default look and movement.</summary>
    public void SetParam(HurtFlyDataInfo.HurtParamData? data) => look = data ?? plain;

    public void InitHurtInfo(Vector2 pos, string num, Color color, bool isCrit)
    {
        hurtText.Value = num;
        hurtText.Color = color;
        hurtText.FontSize = look.fontSize;
        critImage.Alive?.Enabled = isCrit;

        isCritical = isCrit;
        life = GetLifetime();
        end = pos + new Vector2(0, look.endOffset);
        age = 0;
        Put(pos);
    }

    internal static bool IsWrongView(bool isMap) => WorldSwitchMgr.I.ShowWorldType == (isMap ? WorldTypeEnum.CITY : WorldTypeEnum.WORLD);

    /// <summary>Moves the number. Returns false when its time is up or its view is no longer shown.</summary>
    internal bool Advance(float seconds)
    {
        age += seconds;
        if (age >= life || IsWrongView(isMap)) return false;

        Put(look.curve is { } curve ? StepAlong(curve, seconds) : WaveringStep(seconds));
        return true;
    }

    protected override void OnCreate() => group = SceneObject.GetOrAdd<CanvasGroup>();

    float GetLifetime()
    {
        if (isCritical) return CritSeconds;

        return look.curve != null ? look.aliveTime : 1 + .8f * Random.Shared.NextSingle();
    }

    Vector2 StepAlong(Curve curve, float seconds)
    {
        float share = 1 - MathF.Pow(1 - curve.At(age / life), 30 * seconds);
        return Vector2.Lerp(Transform.LocalPosition.XY, end, Math.Min(share, 1));
    }

    Vector2 WaveringStep(float seconds)
    {
        float waver = 54 * seconds * MathF.Sin(age * MathF.PI);
        return Vector2.Lerp(Transform.LocalPosition.XY, end, Math.Min(5 * seconds, 1)) + new Vector2(0, waver);
    }

    /// <summary>Returns the size of a critical hit, which grows, stays for a second and shrinks away.</summary>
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
