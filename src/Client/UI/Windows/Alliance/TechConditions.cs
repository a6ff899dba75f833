namespace UI;

/// <summary>Requirements that the alliance must meet before it can donate to the technology.</summary>
public sealed class TechConditions(SceneObject root) : TechPage(root)
{
    [PopupField("Title")] Text title;
    [PopupField("ScrollView")] SkelnLoopListView list;

    public override void Refresh()
    {
        title.Value = LocalizationMgr.Get("Union_Tech_Condition_CAP");
        CUnionTech[] needed = [.. Tech.techCfg.TechConditionID.Select(id => CH<CUnionTech>.I(id)).OfType<CUnionTech>()];
        list.SetRows(needed, FillRow);
    }

    static void FillRow(SceneObject row, CUnionTech needed)
    {
        var picture = new TechItemNewWidget(row.Child("SkillItem"));
        picture.SetData(new AllianceTechData(needed.GroupId) { curLevel = needed.Level });

        var label = row.Get<Text>("Text");
        label.Value = LocalizationMgr.Format("Union_Tech_Condition_Text", LocalizationMgr.Get(needed.Name), needed.Level);
        ShortageColor.Show(label, !AllianceTechGameData.I.GetTechActiveByTechId(needed.Id));
    }
}
