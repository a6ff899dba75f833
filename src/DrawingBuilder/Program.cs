using DrawingBuilder;

// This project's own build runs it.
if (args is not [var folder])
{
    Console.Error.WriteLine("Name the folder with the drawings.");
    return 2;
}

return new DrawingPack(folder).Update() ? 0 : 1;
