using ServerGameData = Dizi.Game.Data.ServerGameData;

namespace Dizi;

/// <summary>For tests: pauses and resumes the game, breaks and restores its connection, and saves.</summary>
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
