using UI;

namespace Testing;

public static class Toasts
{
    extension(GameDriver game)
    {
        /// <summary>The words of the toast that is in sight.</summary>
        public string? Toast => WndMgr.GetProxy<UIFloatTips>()?.CurrentText;
    }
}
