namespace UI;

/// <summary>Compares the attack, attacks per second and range of marching soldiers at two levels.</summary>
public sealed class EvoUpInfo : Component
{
    public SceneObject skill;

    public Text attackpre, attacknext;
    public Slider attackpreSlider, attacknextSlider;

    public Text ratepre, ratenext;
    public Slider ratepreSlider, ratenextSlider;

    public Text dispre, disnext;
    public Slider dispreSlider, disnextSlider;

    public void InitData(CR8Evolution now, CR8Evolution next)
    {
        var rows = CH<CR8Evolution>.RawList();
        Compare(attackpreSlider, attacknextSlider, attackpre, attacknext, row => row.Attack);
        Compare(ratepreSlider, ratenextSlider, ratepre, ratenext, row => 1 / Math.Max(.1, row.AttackSpeed));
        Compare(dispreSlider, disnextSlider, dispre, disnext, row => row.AttackRange);

        EvolutionUtils.ShowNewSkill(skill, now, next);

        void Compare(Slider before, Slider after, Text value, Text more, Func<CR8Evolution, double> figure)
        {
            double max = rows.Max(figure);
            double gain = figure(next) - figure(now);
            before.Value = (float)(figure(now) / max);
            after.Value = (float)(figure(next) / max);
            value.Value = FormattableString.Invariant($"{figure(now):0.##}");
            more.Value = gain > .005 ? FormattableString.Invariant($"+{gain:0.##}") : "";
        }
    }
}
