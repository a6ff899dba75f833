namespace UI;

/// <summary>A light that moves in a straight line.</summary>
public sealed class UIParticleEffect(UIParticleEffect.ParticleEffectData data) : EffectWindow(data)
{
    [PopupField("reward_light_01")] RectTransform root;

    public override string assetPath => "Other/reward_light_01";

    public override void Refresh() => Play(0);

    protected override bool Play(float time)
    {
        var effectData = (ParticleEffectData)InitData!;
        float share = Math.Clamp((time - effectData.Delay) / effectData.Move, 0, 1);
        root.AnchoredPosition = ToLocal(Vector3.Lerp(effectData.Start, effectData.End, share));
        return share < 1;
    }

    public class ParticleEffectData : UIData
    {
        public Vector3 Start, End;

        /// <summary>In milliseconds.</summary>
        public float Delay, Move = 500;
    }
}
