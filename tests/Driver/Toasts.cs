using UI;

namespace Testing;

public static class Toasts
{
    extension(GameDriver game)
    {
        /// <summary>The text of the visible toast.</summary>
        public string? Toast => WndMgr.GetProxy<UIFloatTips>()?.CurrentText;
    }
}
