namespace UI;

/// <summary>A number that shows its change, then counts to the new value. Its icon is the sibling node "Ico".</summary>
sealed class RollingNumber(Text label)
{
    readonly Transform icon = label.SceneObject.Parent!.Child("Ico").Transform;
    readonly Color plain = label.Color;
    Tween? roll;
    long shown;

    public void Show(long value, bool isRolling)
    {
        long before = shown;
        shown = value;
        roll?.Kill();
        Rest();
        if (!isRolling || value == before) return;

        var signal = Theme.Color(value > before ? "good" : "bad");
        label.Color = signal;
        label.Value = (value > before ? "+" : "-") + UIStringUtils.ExchangeValue(Math.Abs(value - before));
        roll = Tween.Chain(
            Tween.Scale(label.Transform, new(1.4f), .2f),
            Tween.Scale(label.Transform, new(1.3f), .1f),
            Tween.Pause(1),
            Tween.Run(label, .2f, part => FadeSignal(signal, part)),
            Tween.Run(label, .8f, Count)).OnEnd(Rest);

        void Count(float part) =>
            label.Value = UIStringUtils.ExchangeValue(Math.Ceiling(before + (double)part * (value - before)));
    }

    void FadeSignal(Color signal, float part)
    {
        label.Color = Color.Lerp(signal, plain, part);
        label.Transform.LocalScale = new(float.Lerp(1.3f, 1.2f, part));
        icon.LocalScale = new(float.Lerp(1, 1.2f, part));
    }

    void Rest()
    {
        label.Value = UIStringUtils.ExchangeValue(shown);
        label.Color = plain;
        label.Transform.LocalScale = Vector3.One;
        icon.LocalScale = Vector3.One;
    }
}
