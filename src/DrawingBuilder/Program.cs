using DrawingBuilder;

// Run by this project's own build.
if (args is not [var folder])
{
    Console.Error.WriteLine("Specify the folder with the drawings.");
    return 2;
}

return new DrawingPack(folder).Update() ? 0 : 1;
