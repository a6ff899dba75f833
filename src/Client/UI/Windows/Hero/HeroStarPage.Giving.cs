using Choice = Game.Data.HeroGameData.awakeData;

namespace UI;

// Selects the hero who gets the star, and those who are spent on it.
sealed partial class HeroStarPage
{
    const float FlightSeconds = .3f;
    const float ScrollSeconds = .6f;
    const float CostScale = .8f;

    [PopupField("FlyHeroItem")] SceneObject flyingCard;

    /// <summary>Handles a click on a hero in the list or the roster. The action depends on the hero's current mark.</summary>
    /// <param name="card">Card from which the hero flies to their slot.</param>
    internal void Tap(HeroData hero, SceneObject? card = null)
    {
        switch (StarMarks.Of(hero, ChoiceOf(hero), Chosen))
        {
            case StarMark.Selectable or StarMark.Top: Choose(hero, card); break;
            case StarMark.Rising: ResetChoice(); break;
            case StarMark.Material: RemoveMaterial(hero.HeroId); break;
            case StarMark.Suitable when !hero.Locked: ConfirmMaterial(card, hero); break;
            default: ExplainRefusal(hero); break;
        }
    }

    /// <summary>Selects the hero who gets the star, or says why they can't.</summary>
    void Choose(HeroData hero, SceneObject? card = null)
    {
        var own = ChoiceOf(hero);
        if (GetStarRefusal(hero, own) is { } reason)
        {
            FloatTips.FloatKey(reason);
            return;
        }

        Chosen = own.Clone();
        UpdateAwakeInfo();
        ScrollToMaterials(1);
        FlySelectHeroItem(card, costs.Rising, hero, scale: 1);
    }

    static string? GetStarRefusal(HeroData hero, Choice own) => hero switch
    {
        { IsSymbiont: true } => "Hero_Symbiosis_Level",
        { HasMaxStars: false } => own.checkNum > 0 ? null : "Hero_Star_Cannt_Levelup",
        _ => hero.isOpenAwake() ? "Hero_Star_max2" : "Hero_Star_max1",
    };

    /// <summary>
    /// Clears the selection and updates which heroes can be spent, keeping their order. This may have changed, since line-ups leave and
    /// return.
    /// </summary>
    void ResetChoice()
    {
        Chosen = new();
        var latest = HeroGameData.I.GetAwakeRoleArr().ToDictionary(record => record.mainHid);
        choices = choices.ConvertAll(each => latest.GetValueOrDefault(each.mainHid, each));
        UpdateAwakeInfo();
    }

    void RemoveMaterial(long heroId)
    {
        Chosen.costArr[Chosen.costArr.IndexOf(heroId)] = 0;
        UpdateAwakeInfo();
    }

    /// <summary>Adds a hero to those spent on the star. Asks for confirmation if the hero is at a gate or in a line-up.</summary>
    void ConfirmMaterial(SceneObject? card, HeroData hero)
    {
        if (GetMaterialWarning(hero) is { } question)
            UIMsgBox.Ask(LocalizationMgr.Get("PLAYER_settings_tips"), LocalizationMgr.Get(question), () => AddMaterial(card, hero));
        else
            AddMaterial(card, hero);
    }

    static string? GetMaterialWarning(HeroData hero)
    {
        if (hero.isInDefendGateAppoint()) return "Hero_Starup_Appoint";

        return hero.isInLineUp() ? "Hero_Starup_Marching" : null;
    }

    void AddMaterial(SceneObject? card, HeroData hero)
    {
        int place = StarMarks.FirstFreeSlot(Chosen);
        if (place == 0) return;

        Chosen.costArr[place - 1] = hero.HeroId;
        UpdateAwakeInfo();
        FlySelectHeroItem(card, costs.SlotOf(place), hero, CostScale);
        if (place == 1) ScrollToMaterials(2);
    }

    void ExplainRefusal(HeroData hero)
    {
        string? reason = hero.Locked ? "Hero_Lock" : Chosen.canNotCostHeroDict.GetValueOrDefault(hero.HeroId) switch
        {
            HeroGameData.Marching => "Hero_Starup_Marching_Tips",
            HeroGameData.PartnerMarching => "Hero_Starup_Symbiotic_Marching_Tips",
            HeroGameData.DefendingCity => "Hero_Starup_Defend_Tips",
            _ => StarMarks.FirstFreeSlot(Chosen) > 0 ? "Hero_Star_Misstake" : null,
        };
        if (reason != null) FloatTips.FloatKey(reason);
    }

    void FlySelectHeroItem(SceneObject? from, SceneObject to, HeroData hero, float scale)
    {
        if (from == null) return;

        UIHeroNewUtils.SetHeroItemData(flyingCard, hero);
        Tween.KillAll(flyingCard.Transform);
        flyingCard.Active = true;
        flyingCard.Transform.LocalScale = new(scale);
        flyingCard.Transform.Position = UIHelper.CenterOf(from.Transform);
        Tween.Move(flyingCard.Transform, UIHelper.CenterOf(to.Transform), FlightSeconds).OnEnd(() => flyingCard.Active = false);
    }

    /// <summary>Scrolls to the first hero who is suitable for a slot.</summary>
    void ScrollToMaterials(int place)
    {
        var fitting = Chosen.GetCostArr(place);
        int index = choices.FindIndex(each => each.mainHid != Chosen.mainHid && fitting.Contains(each.mainHid));
        if (index < 0 || place > Chosen.checkNum) return;

        if (list.SceneObject.Active)
            list.GlideToRow(index / cardsPerRow, ScrollSeconds);
        else
            Window.Roster?.GlideTo(choices[index].mainHid);
    }
}
