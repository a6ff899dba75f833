/*
 * Sets the LANG variable in SDL's own environment to a POSIX locale and checks that
 * Device.Language returns it as a language tag, zh_CN.UTF-8 becoming zh-CN.
 */
using SDL;

namespace Platform.Tests;

public unsafe class DeviceTests
{
    [Fact]
    public void The_language_is_that_of_the_desktop()
    {
        var settings = SDL3.SDL_GetEnvironment();
        string? own = SDL3.SDL_GetEnvironmentVariable(settings, "LANG");
        SDL3.SDL_SetEnvironmentVariable(settings, "LANG", "zh_CN.UTF-8", overwrite: true);
        string language = Device.Language;
        // Restored before the assertion, so a failure doesn't leave the changed language to later
        // tests.
        SDL3.SDL_SetEnvironmentVariable(settings, "LANG", own ?? "", overwrite: true);

        Assert.Equal("zh-CN", language);
    }
}
