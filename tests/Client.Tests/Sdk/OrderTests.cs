using static Plorn.Names.ServerName;
using static Plorn.Tests.FakePlatform;

namespace Plorn.Tests;

public sealed class OrderTests
{
    [Fact]
    public void Orders_of_another_device_are_cancelled_before_the_next_purchase() => Run(platform =>
    {
        platform.Answer(Pay, "/clientorder/create", """{"order_id":"","error_msg":"The player already has unpaid orders."}""");
        platform.Answer(Pay, "/unpaid/clientorder", """{"order_list":[{"order_id":"one"},{"order_id":"two"}]}""");
        platform.Answer(Pay, "/cancel/clientorder", "{}");
        GlobalUtil.sCharacterJwtToken = "character";
        SDKPayV3Proxy.Register(new PaypalPay(null!, new()));

        var purchase = SDKPayV3.BuyItem(new() { Provider = "paypal" });
        Stage.Until(() => purchase.IsCompleted);

        Assert.Contains("already has unpaid", purchase.Result.Message);
        Assert.Equal(["one", "two"],
            platform.To(Pay, "/cancel/clientorder").Select(call => call.Body.Contains("order_id=one") ? "one" : "two"));
    });

    [Fact]
    public void The_log_collector_is_told_at_which_step_a_purchase_failed() => Run(platform =>
    {
        platform.Answer(Pay, "/clientorder/create", """{"order_id":"","error_msg":"The shop is closed."}""");
        GlobalUtil.sCharacterJwtToken = "character";
        SDKPayV3Proxy.Register(new PaypalPay(null!, new()));
        Collect("true");

        var purchase = SDKPayV3.BuyItem(new() { Provider = "paypal" });
        Stage.Until(() => purchase.IsCompleted && Records().Length > 0);

        string record = Assert.Single(Records()).Body;
        Assert.Contains("\"plorn_buy\"", record);
        Assert.Contains("The shop is closed.", record);
        Collect("false");

        FakePlatform.Call[] Records() => platform.To(Collector, "/sdklog/upload");

        void Collect(string wanted)
        {
            platform.Answer(Collector, "/sdklog/config", $$$"""{"info":{"enable_log_collect":{{{wanted}}}}}""");
            UploadLogUtil.Instance.SetLogConfig();
            Stage.Until(() => $"{UploadLogUtil.Instance.IsUploadLog}".Equals(wanted, StringComparison.OrdinalIgnoreCase));
        }
    });
}
