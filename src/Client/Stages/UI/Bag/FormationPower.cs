using Dizi.Game.Data;

namespace Dizi.UI;

/// <summary>Shows the formation's power and, for a moment, how much it has changed.</summary>
sealed class FormationPower(Text label)
{
    const float NewPowerScale = 1.25f;

    /// <summary>Seconds for which the change is shown beside the power, and for which it fades out.</summary>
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

    /// <summary>Shows the difference, since the power itself is abbreviated and often looks the same before and after a merge.</summary>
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
