using FormationGameData = Dizi.Game.Data.FormationGameData;

namespace Dizi.UI;

public abstract partial class SettlementWindow
{
    /// <summary>Ways to get stronger. The values are the task types that lead there.</summary>
    protected enum ImproveWay { Places = 101, Heroes = 201, Draw = 401, Castle = 710 }

    [PopupField("Root/Group_cont/Content_way")] SceneObject improveWayRoot;

    /// <summary>The most useful way right now. The button beside OK leads there, and its card has a red dot.</summary>
    ImproveWay best;

    /// <summary>
    /// Whether to offer help, which happens after a defeat. The board is only suggested if the soldiers' positions make a difference.
    /// </summary>
    bool OffersHelp => !Result.isWin && (best != ImproveWay.Places || FormationGameData.I.HasChoiceOfPlaces);

    /// <summary>Whether rearranging the army would help most, according to the board's advice.</summary>
    static bool ArePlacesFirst => WndMgr.Get<UILevel>()?.Advice.ArePlacesFirst == true && !DrawAdvice.ComesBeforePlaces;

    /// <summary>
    /// Caption and icon of the card for draws. It is labelled for merging if that would help more, since both are on the same screen.
    /// </summary>
    static (string Caption, string Icon) DrawCard => MergeAdvice.ComesBeforeDraws
        ? ("Era_task_merge_short", "icon/merge")
        : ("Settlement_way_draw", "icon/dice");

    string BestCaption => best switch
    {
        ImproveWay.Draw => DrawCard.Caption,
        ImproveWay.Heroes => "Settlement_way_hero",
        ImproveWay.Castle => "Era_task_castle_short",
        _ => "Settlement_place",
    };

    /// <summary>Leaves the window and opens a screen where the player can get stronger.</summary>
    protected virtual void Improve(ImproveWay way)
    {
        DoFightBack();
        PrepareFor(way);
        LeadTo(way);
    }

    /// <summary>Prepares what the next screen shows when it opens.</summary>
    protected virtual void PrepareFor(ImproveWay way)
    {
        if (way == ImproveWay.Draw) GameLevelMgr.I.showCardTip = true;
    }

    protected virtual void LeadTo(ImproveWay way) => TaskUtils.GoTo((int)way);

    void RefreshImproveWay()
    {
        improveWayRoot.Active = !Result.isWin;
        if (Result.isWin) return;

        string? whyNoCity = MenuOepnUtils.WhyClosed("Unlock_Main_City");
        bool hasHero = HeroGameData.I.GetHaveHeroList().Count > 0;

        best = FindBest(hasCity: whyNoCity == null);
        var (caption, icon) = DrawCard;
        improveWayRoot.Get<Text>("Card/name").Value = LocalizationMgr.Get(caption);
        UIHelper.SetImage(improveWayRoot.Get<Image>("Card/icon"), icon);
        ShowWay("Card", ImproveWay.Draw, whyClosed: null);
        ShowWay("Hero_up", ImproveWay.Heroes, hasHero ? null : LocalizationMgr.Get("Mercenary_list_title1"));
        ShowWay("build", ImproveWay.Castle, whyNoCity);
    }

    static ImproveWay FindBest(bool hasCity)
    {
        if (ArePlacesFirst) return ImproveWay.Places;

        foreach (var help in ArmyAdvice.BestFirst())
        {
            if (WayTo(help) is { } way) return way;
        }

        return DrawAdvice.CanDraw(1) ? ImproveWay.Draw : ImproveWay.Places;

        // Everything else is done on the board, which has no card.
        ImproveWay? WayTo(ArmyHelp help) => help switch
        {
            ArmyHelp.MergeAll when MergeAdvice.ComesBeforeDraws => ImproveWay.Draw,
            ArmyHelp.Draw => ImproveWay.Draw,
            ArmyHelp.RaiseCastle when hasCity => ImproveWay.Castle,
            ArmyHelp.TrainHeroes => ImproveWay.Heroes,
            _ => null,
        };
    }

    void ShowWay(string name, ImproveWay way, string? whyClosed)
    {
        var card = improveWayRoot.Child(name);
        bool isClosed = whyClosed != null;
        card.Child("redPoint").Active = way == best;
        card.Child("mask").Active = isClosed;
        card.Child("unlock").Active = isClosed;
        card.Get<Text>("unlock/txt").Value = whyClosed ?? "";
        card.OnClick(() => Improve(way), unless: () => whyClosed);
    }
}
