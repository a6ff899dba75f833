// The baseline for tools/start-time: the minimum that a program with a window can do.
using SDL;
using static SDL.SDL3;

unsafe
{
    SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO);
    var window = SDL_CreateWindow("Bare window", 540, 960, SDL_WindowFlags.SDL_WINDOW_OPENGL);
    SDL_GL_CreateContext(window);
    SDL_GL_SwapWindow(window);
    Console.WriteLine("First picture");
    SDL_Quit();
}
