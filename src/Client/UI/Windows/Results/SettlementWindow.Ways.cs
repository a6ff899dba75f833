using FormationGameData = Dizi.Game.Data.FormationGameData;

namespace Dizi.UI;

public abstract partial class SettlementWindow
{
    /// <summary>Ways to get stronger. The values are the task types that lead there.</summary>
    protected enum Improvement { Places = 101, Heroes = 201, Draw = 401, Castle = 710 }

    [PopupField("Root/Group_cont/Content_way")] SceneObject improveWayRoot;

    /// <summary>The most useful way right now. Its card, if it has one, has a red dot.</summary>
    Improvement best;

    /// <summary>
    /// Whether to offer help, which happens after a defeat. The board is only suggested if the soldiers' positions make a difference.
    /// </summary>
    bool OffersHelp => !Result.isWin && (best != Improvement.Places || FormationGameData.I.HasPlacementChoice);

    /// <summary>Whether rearranging the army would help most.</summary>
    static bool IsPlacementFirst => WndMgr.Get<UILevel>()?.Advice.IsPlacementFirst == true && !DrawAdvice.IsBetterThanPlacing;

    /// <summary>
    /// Caption and icon of the card for draws. It is labelled for merging if that would help more, since both are on the same screen.
    /// </summary>
    static (string Caption, string Icon) DrawCard => MergeAdvice.IsBetterThanDrawing
        ? ("Era_task_merge_short", "icon/merge")
        : ("Settlement_way_draw", "icon/dice");

    string BestCaption => best switch
    {
        Improvement.Draw => DrawCard.Caption,
        Improvement.Heroes => "Settlement_way_hero",
        Improvement.Castle => "Era_task_castle_short",
        _ => "Settlement_place",
    };

    /// <summary>Leaves the window and opens a screen where the player can get stronger.</summary>
    protected virtual void Improve(Improvement improvement)
    {
        DoFightBack();
        PrepareFor(improvement);
        GoToImprovement(improvement);
    }

    /// <summary>Prepares what the next screen shows when it opens.</summary>
    protected virtual void PrepareFor(Improvement improvement)
    {
        if (improvement == Improvement.Draw) GameLevelMgr.I.showCardTip = true;
    }

    protected virtual void GoToImprovement(Improvement improvement) => TaskUtils.GoTo((int)improvement);

    void RefreshImproveWay()
    {
        improveWayRoot.Active = !Result.isWin;
        if (Result.isWin) return;

        string? whyNoCity = MenuOepnUtils.GetLockReason("Unlock_Main_City");
        bool hasHero = HeroGameData.I.GetHaveHeroList().Count > 0;

        best = FindBest(hasCity: whyNoCity == null);
        var (caption, icon) = DrawCard;
        improveWayRoot.Get<Text>("Card/name").Value = LocalizationMgr.Get(caption);
        UIHelper.SetImage(improveWayRoot.Get<Image>("Card/icon"), icon);
        ShowImprovement("Card", Improvement.Draw, whyClosed: null);
        ShowImprovement("Hero_up", Improvement.Heroes, hasHero ? null : LocalizationMgr.Get("Mercenary_list_title1"));
        ShowImprovement("build", Improvement.Castle, whyNoCity);
    }

    static Improvement FindBest(bool hasCity)
    {
        if (IsPlacementFirst) return Improvement.Places;

        foreach (var help in ArmyAdvice.BestFirst())
        {
            if (ImprovementFor(help) is { } improvement) return improvement;
        }

        return DrawAdvice.CanDraw(1) ? Improvement.Draw : Improvement.Places;

        // Null if no card currently offers that kind of help.
        Improvement? ImprovementFor(ArmyHelp help) => help switch
        {
            ArmyHelp.MergeAll when MergeAdvice.IsBetterThanDrawing => Improvement.Draw,
            ArmyHelp.Draw => Improvement.Draw,
            ArmyHelp.RaiseCastle when hasCity => Improvement.Castle,
            ArmyHelp.TrainHeroes => Improvement.Heroes,
            _ => null,
        };
    }

    void ShowImprovement(string name, Improvement improvement, string? whyClosed)
    {
        var card = improveWayRoot.Child(name);
        bool isClosed = whyClosed != null;
        card.Child("redPoint").Active = improvement == best;
        card.Child("mask").Active = isClosed;
        card.Child("unlock").Active = isClosed;
        card.Get<Text>("unlock/txt").Value = whyClosed ?? "";
        card.OnClick(() => Improve(improvement), unless: () => whyClosed);
    }
}
