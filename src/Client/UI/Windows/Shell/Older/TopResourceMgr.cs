using Dizi.UI;

namespace Dizi;

/// <summary>Owns the <see cref="UITopResource"/>, which moves to the screen that shows it.</summary>
public sealed class TopResourceMgr : Ins<TopResourceMgr>
{
    UITopResource? bar;

    public UITopResource ShowTopRes(Transform parent, int sortOrder)
    {
        bar ??= CreateTopRes();
        bar.InitShowPos(parent, sortOrder);
        bar.Show();
        return bar;
    }

    public void UpdateCoinCount()
    {
        if (bar is null)
            D.Error("not find topRes");
        else
            bar.UpdateCoinCount();
    }

    static UITopResource CreateTopRes()
    {
        var topResource = new UITopResource();
        topResource.Load();
        topResource.Init();
        return topResource;
    }
}
