using Plorn.Utils;
using static Plorn.Tests.FakePlatform;

namespace Plorn.Tests;

public sealed class OrderTests
{
    [Fact]
    public void Orders_of_another_device_are_cancelled_before_the_next_purchase() => Run(platform =>
    {
        var pay = new Uri(Names.SharedInstance.GetServerUrl(Names.ServerName.Pay));
        string root = pay.Host + pay.AbsolutePath;
        platform.Answers[$"{root}/clientorder/create"] = (200, """{"order_id":"","error_msg":"The player already has unpaid orders."}""");
        platform.Answers[$"{root}/unpaid/clientorder"] = (200, """{"order_list":[{"order_id":"one"},{"order_id":"two"}]}""");
        platform.Answers[$"{root}/cancel/clientorder"] = (200, "{}");
        GlobalUtil.sCharacterJwtToken = "character";
        SDKPayV3Proxy.Register(new MissingStoreProxy("elsewhere"));

        var purchase = SDKPayV3.BuyItem(new() { Provider = "elsewhere" });
        Stage.Until(() => purchase.IsCompleted);

        Assert.Contains("already has unpaid", purchase.Result.Message);
        Assert.Equal(["one", "two"], platform.To($"{pay.AbsolutePath}/cancel/clientorder").Select(call => call.Body.Contains("order_id=one") ? "one" : "two"));
    });
}
