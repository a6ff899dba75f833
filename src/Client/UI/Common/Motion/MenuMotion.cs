namespace UI;

/// <summary>The animation of menu buttons, shared by several windows. The button of the current page stands out.</summary>
static class MenuMotion
{
    extension(Animation button)
    {
        public void PlaySelect() => button.Play("MainMenuBtnAnim");

        public void PlayDeselect() => button.Play("MainMenuBtnAnimReverse");

        /// <summary>Called when the button of the current page is clicked again.</summary>
        public void PlayClick() => button.Play("MainMenuBtnAnimClick");
    }
}
