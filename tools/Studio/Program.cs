using Tools;

var words = args.Where(a => !a.Contains('=')).ToArray();
var keys = args.Where(a => a.Contains('=')).ToDictionary(a => a[..a.IndexOf('=')], a => a[(a.IndexOf('=') + 1)..]);
string Word(int i, string missing = "") => i < words.Length ? words[i] : missing;
string Key(string name, string missing = "") => keys.GetValueOrDefault(name, missing);

switch (Word(0))
{
    case "shots": Shots.Run(Word(1, "shots"), Key("only")); break;
    case "check": return Check.Run();
    default:
        Console.WriteLine("""
            Pictures for people who make models, clips, places and effects. Without a screen: xvfb-run -a dotnet run --project tools/Studio -- ...

              shots FOLDER [only=part of a name]      the pictures of content/shots.txt
              check                                   reads all data and reports every fault with file and line
            """);
        break;
}
return 0;
