using Choice = Game.Data.HeroGameData.awakeData;

namespace UI;

/// <summary>What a hero in the list is to the star that is being chosen.</summary>
enum StarMark { Unchosen, Rising, Fits, Given, Useless, Top }

/// <summary>Finds out the mark of a hero, and shows it on his card.</summary>
static class StarMarks
{
    /// <param name="own">What the hero's own next star takes.</param>
    /// <param name="choice">The star that is being chosen.</param>
    public static StarMark Of(HeroData hero, Choice own, Choice choice)
    {
        if (choice.IsEmpty)
        {
            bool canRise = !hero.IsSymbiont && !hero.HasReachedTop && own.checkNum > 0;
            return canRise ? StarMark.Unchosen : StarMark.Top;
        }

        if (hero.HeroId == choice.mainHid) return StarMark.Rising;
        if (choice.costArr.Contains(hero.HeroId)) return StarMark.Given;

        int place = FreePlace(choice);
        bool fits = place > 0 && choice.GetCostArr(place).Contains(hero.HeroId);
        return fits ? StarMark.Fits : StarMark.Useless;
    }

    /// <param name="card">Holds the marks.</param>
    public static void Show(SceneObject card, StarMark mark, string why = "")
    {
        // Switched off first, so that the marks of all who fit pulse in step.
        card.Child("mark2").Active = false;
        card.Child("mark2").Active = mark == StarMark.Fits;
        card.Child("mark1").Active = mark == StarMark.Rising;
        card.Child("mark3").Active = mark == StarMark.Given;
        card.Child("mark4").Active = mark is StarMark.Useless or StarMark.Top;
        card.Get<Text>("mark4/Text").Value = why;
    }

    /// <summary>The first place for a hero that is still free, counted from 1; 0 when all are taken.</summary>
    public static int FreePlace(Choice choice) => 1 + choice.costArr.Take(choice.checkNum).ToList().IndexOf(0);
}
