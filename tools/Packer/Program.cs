/*
 * Runs one package build and turns its outcome into the process's exit code.
 */
using Packer;

if (args.Length != 2)
{
    Console.Error.WriteLine("Makes a game package from its sources.\nUsage: packer SOURCES OUTPUT");
    return 2;
}
try
{
    Package.Build(args[0], args[1], Console.WriteLine);
    return 0;
}
catch (Exception e) when (e is SourceError or IOException or UnauthorizedAccessException)
{
    // Exceptions of other types stay uncaught, so they end the process with a stack trace.
    Console.Error.WriteLine(e.Message);
    return 1;
}
