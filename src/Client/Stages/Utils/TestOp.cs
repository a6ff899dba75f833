using ServerGameData = Dizi.Game.Data.ServerGameData;

namespace Dizi;

/// <summary>The buttons of a test scene: they do what a device or the network may do to the game at any time.</summary>
public sealed class TestOp : Component
{
    public void SendApplicationPauseMessage(bool isPause) => Host.Pause(isPause);

    public void SendEnterBackgroundMessage() => SendApplicationPauseMessage(true);

    public void SendEnterFoegroundMessage() => SendApplicationPauseMessage(false);

    public void Reconnect()
    {
        Disconnect();
        GameReconnectState.TryReconnect();
    }

    public void Disconnect() => GameServer.Disconnect();

    public void SaveData() => ServerGameData.I.SetLocalData();
}
