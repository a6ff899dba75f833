using Choice = Game.Data.HeroGameData.awakeData;

namespace UI;

/// <summary>What a hero in the list is to the star that is being chosen.</summary>
static class StarMark
{
    public const int Unchosen = 0, Rising = 1, Fits = 2, Given = 3, Useless = 4, Top = 5;

    public static int Of(HeroData hero, Choice own, Choice choice)
    {
        if (choice.mainHid == 0) return hero.IsSymbiont || hero.HasReachedTop || own.checkNum < 1 ? Top : Unchosen;
        if (hero.HeroId == choice.mainHid) return Rising;
        if (choice.costArr.Contains(hero.HeroId)) return Given;
        return FreePlace(choice) is > 0 and var place && choice.GetCostArr(place).Contains(hero.HeroId) ? Fits : Useless;
    }

    /// <param name="card">Holds the marks.</param>
    public static void Show(SceneObject card, int mark, string why = "")
    {
        // Switched off first, so that all who fit beat together.
        card.Child("mark2").Active = false;
        card.Child("mark2").Active = mark == Fits;
        card.Child("mark1").Active = mark == Rising;
        card.Child("mark3").Active = mark == Given;
        card.Child("mark4").Active = mark is Useless or Top;
        card.Get<Text>("mark4/Text").Value = why;
    }

    /// <summary>The first free place, from 1; 0 when all are taken.</summary>
    public static int FreePlace(Choice choice) => 1 + choice.costArr.Take(choice.checkNum).ToList().IndexOf(0);
}
