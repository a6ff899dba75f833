namespace UI;

/// <summary>Rows that compare a hero's four attributes before and after a change.</summary>
static class HeroStatRows
{
    public static void Show(SceneObject rows, HeroData before, HeroData after, bool withNames)
    {
        foreach (var (index, attribute) in HeroInfoPage.Attributes.Index())
        {
            var row = rows.Child($"Attr{index + 1}");
            string value = UIStringUtils.ExchangeValue(attribute.Of(before));
            row.Get<Text>("Txt1").Value = withNames ? UIHelper.Pair(LocalizationMgr.Get(attribute.NameKey), value) : value;
            var then = row.Get<Text>("Txt2");
            then.Value = UIStringUtils.ExchangeValue(attribute.Of(after));
            ShortageColor.Show(then, attribute.Of(after) < attribute.Of(before));
        }
    }
}
