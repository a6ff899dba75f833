using LocalServer.Tests;

namespace Testing;

static class LoginWindows
{
    static bool Rest()
    {
        Thread.Sleep(100);
        return false;
    }

    extension(PlayDriver game)
    {
        public bool IsPlaying => GSSwitchMgr.CurrentState is GSGamePlay { IsReady: true };

        public List<Server> Servers => game.Feature<AuthFeature>().Servers;

        public void AddServer(int id, PlayerNumsState load = PlayerNumsState.PlayerNumsNormal) =>
            game.Servers.Add(new() { serverID = id, name = $"Realm {id}", status = ServerStatus.Ready, playerNums = load });

        /// <summary>Waits for a message box, and returns its text.</summary>
        public string Box(float within = 1)
        {
            // Also wait in real time, since the server closes connections on a separate thread.
            float end = Clock.RealTime + within;
            game.Within(within + 1, () => game.IsShown("Content/TxtInfo") || Clock.RealTime > end && Rest());
            return game.Text("Content/TxtInfo");
        }

        /// <summary>Waits for the failure window with this reason, and clicks its button, which restarts the game.</summary>
        public void ExpectFailure(LoginFailEnum reason, float within)
        {
            game.Box(within);
            Assert.Single(Stage.TakeErrors(), error => error.Contains($"[{reason}]"));

            game.Back();
            game.Click("ButtonGroup/BtnBlueM1");
            Assert.True(game.WantsToRestart);
        }

        /// <summary>Logs in as a player on the given device, over a separate connection.</summary>
        public BareClient ConnectSecondClient(string device)
        {
            var client = new BareClient(Skeln.AppInfo.EntranceUrl!, () => game.Server.Step());
            client.LogIn(device);
            return client;
        }

        public void OpenCharacters()
        {
            PopupManager.I.ShowPanel<UIRoleSwitch>();
            game.Within(2, () => game.IsShown("Grid/Account1"));
        }

        /// <summary>Creates a character from the character window, and waits until the game has started.</summary>
        public void CreateCharacter(string serverSlot)
        {
            game.Click("Grid/AccountCreate");
            game.Click(serverSlot);
            game.Click("ButtonGroup/BtnGoldM1");
            game.UntilReady();
        }
    }
}
