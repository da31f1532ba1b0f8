/*
 * Parses the command line, opens a game server and a web server, then waits until the time is up.
 * Faults chosen by options reach the web server through `Misbehave`, which is asked once per
 * request. Bad options or a port that can't be opened end the program with exit code 1.
 */
using System.Net.Sockets;
using TestServer;

const string Usage = """
    Serves files and the game connection on 127.0.0.1 for trying things by hand. Forms may be posted to "/forms".
      --files FOLDER   files to serve; of a folder of updates, "/config" tells clients what is new
      --web PORT       a port of your choice for the web server
      --game PORT      and one for the game connection, on which all clients hear each message
      --seconds N      life-time (600)
      --slow MS        each reply starts this much later
      --cut BYTES      every third reply ends after this many bytes
      --fail STATUS    every third reply is this error
      --no-ranges      ranges are refused: the whole file comes
    """;

string? files = null;
// Port 0 lets the system pick a free port; the real ones are printed below.
int seconds = 600, slow = 0, webPort = 0, gamePort = 0;
int? cut = null, fail = null;
bool noRanges = false;
for (int i = 0; i < args.Length; i++)
{
    // Advances `i` to the value, so the loop's own step then lands on the next option. After a
    // failed step `args[i - 1]` is still the option's name.
    string Value() => ++i < args.Length ? args[i] : throw new ArgumentException($"{args[i - 1]} needs a value");
    try
    {
        switch (args[i])
        {
            case "--files": files = Directory.Exists(Value()) ? args[i] : throw new ArgumentException($"there is no folder {args[i]}"); break;
            // `ushort.Parse` limits ports to 0 to 65535; 70000 overflows and prints the usage.
            case "--web": webPort = ushort.Parse(Value()); break;
            case "--game": gamePort = ushort.Parse(Value()); break;
            case "--seconds": seconds = int.Parse(Value()); break;
            case "--slow": slow = int.Parse(Value()); break;
            case "--cut": cut = int.Parse(Value()); break;
            case "--fail": fail = int.Parse(Value()); break;
            case "--no-ranges": noRanges = true; break;
            default: throw new ArgumentException($"what is {args[i]}?");
        }
    }
    catch (Exception e) when (e is ArgumentException or FormatException or OverflowException)
    {
        Console.Error.WriteLine($"{e.Message}\n{Usage}");
        return 1;
    }
}

using var game = Open(gamePort, static port => new GameServer(port) { Shared = true });
using var web = Open(webPort, port => new WebServer(files, port: port));
web.Misbehave = request =>
{
    Console.WriteLine($"{request.Method} {request.Path} {request.Body.Length} bytes");
    // Requests 3, 6, 9 and so on, counted over all connections of the web server.
    bool third = request.Number % 3 == 0;
    return new Trouble { Delay = TimeSpan.FromMilliseconds(slow), CutAfter = third ? cut : null, Status = third ? fail : null, NoRanges = noRanges };
};
web.Answer("/forms", WebReply.Text("success"));
if (files is not null) UpdateOffer.Make(web, files);
Console.WriteLine($"web  {web.Url}\ngame 127.0.0.1:{game.Port}\nends after {seconds} s");
await Task.Delay(TimeSpan.FromSeconds(seconds));
return 0;

static T Open<T>(int port, Func<int, T> open)
{
    try { return open(port); }
    catch (SocketException e)
    {
        Console.Error.WriteLine($"port {port}: {e.Message}");
        // Ends the process here; the `throw` only satisfies the compiler, which wants every path
        // to return or throw.
        Environment.Exit(1);
        throw;
    }
}
