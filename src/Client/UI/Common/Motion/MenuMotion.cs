namespace UI;

/// <summary>What the buttons of a menu do, in all windows alike: one of them stands out, that of the page in sight.</summary>
static class MenuMotion
{
    extension(Animation button)
    {
        public void PlayArrive() => button.Play("MainMenuBtnAnim");

        public void PlayLeave() => button.Play("MainMenuBtnAnimReverse");

        /// <summary>Called when the button of the page in sight is clicked again.</summary>
        public void PlayClick() => button.Play("MainMenuBtnAnimClick");
    }
}
