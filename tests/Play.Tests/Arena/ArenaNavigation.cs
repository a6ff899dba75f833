namespace Testing;

/// <summary>Steps of a player through the arena.</summary>
static class ArenaNavigation
{
    extension(PlayDriver game)
    {
        public void OpenArena()
        {
            game.Click("Menu/Skill");
            game.Click("BuildingTouch_7");
            game.WaitFor<UIArenaMain>();
        }

        /// <param name="opponent">left, right or centre</param>
        public void Challenge(string opponent)
        {
            game.Click("Root/Down/Challenge_button");
            game.WaitFor<UIArenaChallenge>();
            game.Click($"Centre/{opponent}/{(opponent == "centre" ? "" : "FlagAndName/")}sp_icon");
        }
    }
}
