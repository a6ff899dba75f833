namespace Testing;

/// <summary>Steps of a player through the city, and shortcuts on the server.</summary>
static class Town
{
    public const int WeaponDrill = 2, ShieldDrill = 3;

    extension(PlayDriver game)
    {
        public void OpenCastle()
        {
            game.Click("Menu/Skill");
            game.Click("BuildingTouch_1");
            game.WaitFor<UIEra>();
        }

        public void OpenTechTree()
        {
            game.Click("BuildBtn");
            game.Click("item2/Rest/Group/receiveBtn");
            game.WaitFor<UIEra>();
        }

        /// <summary>Clicks a tile of the open technology tree.</summary>
        public void OpenTech(int type)
        {
            game.Click(game.Tile(type));
            game.WaitFor<UIBuildingTechLevelUp>();
        }

        public SceneObject Tile(int type) => game.All("Tree/BuildItem_0/Normal").Concat(game.All("Tree/BuildItem_1/Normal"))
            .Single(tile => tile.IsActiveInScene && tile.Get<Text>("lab_2").Value == Dizi.Game.Data.BuildingTechData.I.Find(type)!.Name);

        public void SetLevel(int type, int level)
        {
            game.Feature<TechFeature>().SetLevels(game.Player, (kind, now) => kind == type ? level : now);
            game.Frames(5);
        }

        public void Give(int currency, long amount)
        {
            game.Grant(new Amount(AssetType.Vm, currency, amount));
            game.Frames(5);
        }

        /// <summary>Completes all tasks of the era, ready to be claimed.</summary>
        public void CompleteTasks()
        {
            foreach (var row in TableSet.Current.All<CChapterQuest>().Where(row => row.ChapterID == game.Player.Progress.Era))
            {
                game.Player.Eras.Task(row.Id).status = row.Count;
                game.Player.Eras.Task(row.Id).state = QuestStateReward;
            }
        }
    }
}
