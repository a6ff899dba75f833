using Dizi.Game.Data;

namespace Dizi.UI;

/// <summary>The formation's power and, for a while, by how much it has just changed.</summary>
sealed class FormationPower(Text label)
{
    const float NewPowerScale = 1.25f;

    /// <summary>For how long the change stands beside the power, and then fades.</summary>
    const float ChangeSeconds = 1.6f, FadeSeconds = .3f;

    readonly Text change = label.SceneObject.Get<Text>("Change");
    long shown;
    Tween? fading;

    public void Refresh(bool tellsChange)
    {
        long before = shown;
        shown = FormationGameData.I.GetFormationSoldiersPower();
        label.Value = UIStringUtils.ExchangeValue(shown);
        if (tellsChange && shown != before) ShowChange(shown - before);
    }

    public void HideChange() => change.Value = "";

    /// <summary>In its short form the power often reads the same before and after a merge.</summary>
    void ShowChange(long difference)
    {
        bool isGain = difference > 0;
        string sign = isGain ? "+" : "-";
        BoardFeedback.Pop(label.Transform, NewPowerScale);
        change.Value = $"{sign}{PublicFunc.FormatNumberThousands(Math.Abs(difference))}";
        change.Color = Theme.Color(isGain ? "gain" : "loss");

        fading?.Kill();
        fading = Tween.Chain(Tween.Pause(ChangeSeconds), Tween.Fade(change, 0, FadeSeconds));
    }
}
