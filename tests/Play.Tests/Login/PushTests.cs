using Plorn;

namespace Testing;

/// <summary>A device with a push service, which desktops don't have.</summary>
public sealed class PushTests
{
    [Fact]
    public void Each_character_registers_its_device_once() => Play.AtStage(1, game =>
    {
        var device = new Device();
        var proxy = new FirebasePushProxy(SDKPush.Mode.FCM, device);
        Plorn.Push.Proxy.Register(proxy);
        try
        {
            game.UntilHud();
            SDKPush.PushAutoInit();
            game.Within(10, () => KeyStore.GetString("uploadedPushToken").Contains("first"));

            game.Player.Section<PushDevice>().Token = "";
            SDKPush.PushAutoInit();
            game.Seconds(1);
            Assert.Equal("", SavedToken());

            device.Change("second");
            game.Within(10, () => SavedToken() == "second");

            object? heard = null;
            proxy.AddMessageReceived((_, message) => heard = message.Message);
            device.Receive(new() { ["coded"] = "SGk=", ["plain"] = "Hi there" });
            game.Within(2, () => heard != null);
            Assert.Equal(["Hi", "Hi there"], ((Dictionary<string, string>)heard!).Values);
        }
        finally
        {
            SDKPush.AutoUploadToken(SDKPush.Mode.FCM, null);
            Plorn.Push.Proxy.Unregister(SDKPush.Mode.FCM);
        }

        string SavedToken() => game.Player.Section<PushDevice>().Token;
    });

    sealed class Device : IPushService
    {
        public event Action<string> TokenChanged = _ => { };
        public event Action<Dictionary<string, string>?> MessageReceived = _ => { };

        public Task<string?> Check() => Task.FromResult<string?>(null);
        public Task<string?> GetToken() => Task.FromResult<string?>("first");
        public void Change(string token) => TokenChanged(token);
        public void Receive(Dictionary<string, string> values) => MessageReceived(values);
    }
}
