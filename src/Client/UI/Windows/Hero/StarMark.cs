using Choice = Game.Data.HeroGameData.awakeData;

namespace UI;

/// <summary>Role of a listed hero for the selected star.</summary>
enum StarMark { Selectable, Rising, Suitable, Material, Unusable, Top }

/// <summary>Determines a hero's mark and shows it on their card.</summary>
static class StarMarks
{
    /// <param name="own">Requirements of the hero's own next star.</param>
    /// <param name="choice">The star that is currently selected; empty if there is none.</param>
    public static StarMark Of(HeroData hero, Choice own, Choice choice)
    {
        if (choice.IsEmpty)
        {
            bool canRise = !hero.IsSymbiont && !hero.HasMaxStars && own.checkNum > 0;
            return canRise ? StarMark.Selectable : StarMark.Top;
        }

        if (hero.HeroId == choice.mainHid) return StarMark.Rising;
        if (choice.costArr.Contains(hero.HeroId)) return StarMark.Material;

        int place = FirstFreeSlot(choice);
        bool fits = place > 0 && choice.GetCostArr(place).Contains(hero.HeroId);
        return fits ? StarMark.Suitable : StarMark.Unusable;
    }

    /// <param name="card">Card that contains the marks.</param>
    public static void Show(SceneObject card, StarMark mark, string why = "")
    {
        // Switch the mark off first to restart its animation, so that cards that are marked together pulse in sync.
        card.Child("mark2").Active = false;
        card.Child("mark2").Active = mark == StarMark.Suitable;
        card.Child("mark1").Active = mark == StarMark.Rising;
        card.Child("mark3").Active = mark == StarMark.Material;
        card.Child("mark4").Active = mark is StarMark.Unusable or StarMark.Top;
        card.Get<Text>("mark4/Text").Value = why;
    }

    /// <summary>Number of the first free slot, from 1; 0 if all are taken.</summary>
    public static int FirstFreeSlot(Choice choice) => 1 + choice.costArr.Take(choice.checkNum).ToList().IndexOf(0);
}
