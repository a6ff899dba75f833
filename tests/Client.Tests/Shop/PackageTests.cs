namespace Client.Tests;

public class PackageTests
{
    [Fact]
    public void Packages_are_sorted_by_category_and_disappear_or_stay_when_sold_out() => WindowStage.Run(_ =>
    {
        var shop = LIAPShopMgr.I;
        MessageMgr.Notify(typeof(GetIAPShopListAck), new GetIAPShopListAck
        {
            ShopList =
            [
                Package("a", "basic_CDs"), Package("b", "daily_special_offer"), Package("c", "something new"), Package("d", "normal_pkg"),
            ],
        });
        Assert.Equal("d b a c", Keys());

        foreach (string key in new[] { "a", "b" })
        {
            var bought = Package(key, key == "a" ? "basic_CDs" : "daily_special_offer");
            bought.Bought = 1;
            bought.ProductID = key;
            MessageMgr.Notify(typeof(IAPPayNtf), new IAPPayNtf { info = bought });
        }

        Assert.Equal("d b c", Keys());

        EventMgr.FireEvent(TEventType.DeletePackage, "d");
        Assert.Equal("b c", Keys());

        string Keys() =>
            string.Join(' ', shop.ShopPackages.SelectMany(category => category.Packages).Select(package => package.BaseData.ProductKey));
    });

    [Theory]
    [InlineData("", "", "Plain")]
    [InlineData("title", "#ff0000", "<color=#ff0000>Plain</color>")]
    public void A_text_uses_the_colour_that_its_package_names(string part, string color, string expected)
    {
        var package = Package("a", "normal_pkg");
        package.PkgTitle = new() { Content = "Plain" };
        if (part != "") package.ColorParam[part] = color;

        Assert.Equal(expected, new IAPPackageBase(package).GetTitle());
    }

    static IAPShopCommon Package(string key, string category) => new() { ProductKey = key, Function = category, UpperLimit = 1 };
}
