namespace UI;

/// <summary>A row of the tree, with a slot for each column.</summary>
public sealed class UIAllianceTechLineItem(SceneObject root) : UIWidgetBase(root)
{
    UIAllianceTechItem[] places = [];

    public void SetData(List<AllianceTechData> techList, int index)
    {
        // The lines reach into the next row, whose icons must be drawn on top of them.
        rootObj.SiblingIndex = index;

        for (int place = 0; place < places.Length; place++)
        {
            var tech = techList.Find(tech => tech.posY == place + 1);
            places[place].SetRootVisible(tech != null);
            if (tech != null) places[place].SetData(tech);
        }
    }

    protected override void OnInit() => places = [.. rootObj.Children.Select(place => new UIAllianceTechItem(place))];
}

/// <summary>A technology in the tree, with its progress and the lines to the technologies that depend on it.</summary>
public sealed class UIAllianceTechItem(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("SkillItem")] TechItemNewWidget itemWidget;
    [PopupField("Slider")] Slider slider;
    [PopupField("Slider/Text")] Text sliderText;

    public void SetData(AllianceTechData techData)
    {
        itemWidget.SetData(techData);
        itemWidget.SetBtnClickCallBack(() => PopupManager.I.ShowPanel<UIAllianceTechDonate>(new TechDonateData { data = techData }));

        int cur = techData.curLevel;
        int max = techData.techCfg.MaxLv;
        slider.Value = (float)cur / max;
        sliderText.Value = $"{cur}/{max}";
        SetTechLine(techData.GetLines());
    }

    /// <summary>Draws the background of all lines, and highlights those to unlocked technologies.</summary>
    void SetTechLine(Dictionary<TechLine, TechLineData> lines)
    {
        var toOpen = lines.Where(line => AllianceTechGameData.I.GetTechActiveByGroupId(line.Value.targetGroupId));
        ShowLines(rootObj.Child("Line"), toOpen);
        ShowLines(rootObj.Child("LineBG"), lines);
    }

    static void ShowLines(SceneObject images, IEnumerable<KeyValuePair<TechLine, TechLineData>> lines)
    {
        foreach (var image in images.AllBelow<Image>(inactive: true)) image.Enabled = false;

        foreach (var (shape, line) in lines)
        {
            foreach (var part in PartsOf(images, shape, line.techLineDownType))
                part.Get<Image>().Enabled = true;
        }
    }

    static SceneObject[] PartsOf(SceneObject images, TechLine shape, int distance)
    {
        SceneObject Nth(string group) => images.Child(group).Children[distance - 1];

        return shape switch
        {
            TechLine.ForkRight => [images.Child("Line0"), Nth("Line5")],
            TechLine.ForkLeft => [images.Child("Line0"), Nth("Line4")],
            TechLine.CornerRight => [Nth("Line1"), Nth("Line1").Child("Line1")],
            TechLine.CornerLeft => [Nth("Line2"), Nth("Line2").Child("Line1")],
            _ => [images.Child("Line6")],
        };
    }
}
