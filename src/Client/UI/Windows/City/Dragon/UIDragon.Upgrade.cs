namespace UI;

// The selected technology, with the price and effect of its next level.
public sealed partial class UIDragon
{
    const float StepSeconds = .4f;

    /// <summary>Width of a level in the bar, including the gap after it.</summary>
    const float StepWidth = 133;

    [PopupField("Root/Lesson")] DragonLesson lesson;
    [PopupField("Root/Lesson/Name")] Text techName;
    [PopupField("Root/costGrid/tech")] TechDetailGridItem requiredLevel;
    [PopupField("Root/costGrid")] SceneObject needs;
    [PopupField("Root/ButtomPower/LeftPower/Text")] Text currentPower;
    [PopupField("Root/ButtomPower/RightPower/Text")] Text nextPower;
    [PopupField("Root/ButtomPower/Turn")] SceneObject powerArrow;
    [PopupField("Root/AllLearnt")] SceneObject allLearnt;
    [PopupField("Root/btn_upgrade")] BtnUpgrade button;
    [PopupField("Root/btn_upgrade/Red")] SceneObject buttonDot;

    /// <summary>The selected technology. While the button is held, this is a preview of the level that the player would reach.</summary>
    DragonTech chosen = null!;

    void Choose(DragonTech tech)
    {
        chosen = tech;
        foreach (var (item, each) in techItems.Zip(Dragon.Techs))
        {
            item.SetTech(each);
            item.SetSelected(each == chosen);
        }

        if (chosen.NextConfig == null)
            stageArrow.Active = false;
        else
            MoveArrowTo(techItems[chosen.Quality - 1]);
        ResetSliders();
        SetCostGrid();
        ShowButton();
    }

    /// <summary>Shows how many levels of this technology are needed for a level of the next one, and how many of them are done.</summary>
    void ResetSliders()
    {
        bool leadsOn = chosen.Quality < DragonTech.Gem && chosen.NextConfig != null;
        stepsBackground.Active = leadsOn;
        stepsToNext.Clear();
        if (!leadsOn) return;

        int count = MetaConfig.UpgradeRestrictions[chosen.Quality - 1];
        int done = chosen.Level - DragonData.I.TechLevel(chosen.Quality + 1) * count;
        stepsBackground.RectTransform.Size = stepsBackground.RectTransform.Size with { X = count * StepWidth };
        for (int i = 0; i < count; i++)
            stepsToNext.AddItem<UIGridItem>().SceneObject.Get<Slider>().Value = i < done ? 1 : 0;
    }

    /// <summary>Animates the bar of the level that has just been gained.</summary>
    void FillLastStep()
    {
        var last = stepsToNext.MList.Select(step => step.Get<Slider>()).LastOrDefault(step => step.Value > 0);
        if (last != null) Tween.Run(last, StepSeconds, part => last.Value = part);
    }

    /// <summary>Moves the arrow to the selected technology.</summary>
    void MoveArrowTo(UIDragonTechItem item)
    {
        item.SceneObject.Parent!.RectTransform.LayoutNow();
        var place = stageArrow.Transform;
        var target = place.Position with { X = UIHelper.CenterOf(item.Transform).X };
        Tween.KillAll(place);
        if (stageArrow.Active)
            Tween.Move(place, target, StepSeconds);
        else
            place.Position = target;
        stageArrow.Active = true;
    }

    void SetCostGrid()
    {
        var next = chosen.NextConfig;
        bool isOpen = chosen.CheckUnlock();
        techName.Value = LocalizationMgr.Get(chosen.MConfig.NameDragon);
        lesson.Show(chosen);
        needs.Active = isOpen && next != null;
        allLearnt.Active = next == null;
        view.GoUnlock.Active = !isOpen;
        if (!isOpen) view.TextUnlock.Value = DragonTechRequirements.GetUnlockHint(chosen);

        currentPower.Value = UIStringUtils.ExchangeCostValue(chosen.Row?.Power ?? 0);
        powerArrow.Active = next != null;
        nextPower.Value = next == null ? "" : UIStringUtils.ExchangeCostValue(next.Power);

        view.GridCost.Clear();
        if (next == null) return;

        DragonTechRequirements.ShowRequiredLevel(requiredLevel, chosen);
        foreach (var cost in next.UpgradeCost)
            view.GridCost.AddItem<CommonItem>().InitData(new CommonItem.ItemData(cost));
    }

    void ShowButton()
    {
        bool canPay = PlayerAssetsMgr.I.HaveAssets(chosen.UpgradeCost) == "";
        button.SceneObject.Active = chosen.NextConfig != null;
        new RedWidget(buttonDot).SetData(chosen.ReadToUpdate);
        if (!chosen.CanUpdate)
        {
            button.InitData(LocalizationMgr.Get("Quest_Go_Btn"), BtnColor.Blue,
                () => DragonTechRequirements.GoToRequirement(chosen, SelectQuality));
        }
        else if (!canPay)
        {
            button.InitData(
                LocalizationMgr.Get("Quick_Access_Btn1"), BtnColor.Blue, () => PlayerAssetsMgr.I.HaveAssetsToGO(chosen.UpgradeCost));
        }
        else
        {
            button.InitData(
                LocalizationMgr.Get("Tech_Upgrade"), BtnColor.Yellow, () => Upgrade(1), PreviewNext, Upgrade, chosen.AffordableLevels);
        }
    }

    /// <summary>Counts up the levels while the button is held. The server is only asked afterwards.</summary>
    void PreviewNext()
    {
        var item = techItems[chosen.Quality - 1];
        chosen = new(chosen.Quality, chosen.Level + 1);
        item.SetTech(chosen);
        item.PlayUpgradeEffect();
        SetCostGrid();
    }

    void Upgrade(int levels)
    {
        if (levels < 1) return;

        EventMgr.FireEvent(TEventType.PowerFlyStartPointSet, techItems[chosen.Quality - 1].Transform);
        DragonTechRequirements.Learn(chosen, levels, button);
    }
}
