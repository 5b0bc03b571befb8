/*
 * Runs one tool for pictures, measuring or checking, chosen by the first plain word. Arguments
 * with an equals sign are options and may stand anywhere, because they are taken out before the
 * plain words are counted. What is left out gets the default written at the call. Only check
 * decides the exit code itself; the other tools and the help end with 0.
 */
using System.Globalization;
using Tools;

var words = args.Where(a => !a.Contains('=')).ToArray();
// Cut at the first equals sign, so a value may contain more of them: a=b=c gives the key a and the
// value b=c. The same key twice makes ToDictionary throw.
var keys = args.Where(a => a.Contains('=')).ToDictionary(a => a[..a.IndexOf('=')], a => a[(a.IndexOf('=') + 1)..]);
string Word(int i, string missing = "") => i < words.Length ? words[i] : missing;
string Key(string name, string missing = "") => keys.GetValueOrDefault(name, missing);
// Reads a point as the decimal sign whatever the system's language; text that is no number throws.
float Number(string name, float missing) => keys.TryGetValue(name, out var v) ? float.Parse(v, CultureInfo.InvariantCulture) : missing;

switch (Word(0))
{
    case "shots": Shots.Run(Word(1, "shots"), Key("only")); break;
    case "sheet": Sheets.Model(Word(1), Word(2, "sheet.png"), Key("clip", "Idle"), Key("choices"), words.Contains("near")); break;
    case "moves": Sheets.Moves(Word(1), Word(2, "moves.png"), Key("only"), Number("yaw", 140), Key("choices")); break;
    case "effects": Sheets.Effects(Word(1, "effects.png"), Key("only"), Number("age", .25f), Number("hour", 11)); break;
    case "scene": Sheets.Scene(Word(1), Word(2, "scene.png"), new(Number("x", 0), Number("z", 0)), Number("yaw", 0), Number("pitch", 20), Number("distance", 9), Number("hour", -1)); break;
    case "portrait": Sheets.Portrait(Word(1), Word(2, "portrait.png"), Number("w", 340), Number("h", 600)); break;
    case "bench": Bench.Run((int)Number("count", 200)); break;
    case "check": return Check.Run();
    default:
        Console.WriteLine("""
            Pictures for people who make models, clips, places and effects. Without a screen: xvfb-run -a dotnet run --project tools/Studio -- ...

              shots FOLDER [only=part of a name]                  the pictures of content/shots.txt
              sheet MODEL[@variant] FILE [clip= choices= near]    a model from four sides
              moves MODEL FILE [only=Run,Walk yaw= choices=]      its clips in eight moments each
              effects FILE [only= age= hour=]                     effects side by side
              scene NAME FILE [x= z= yaw= pitch= distance= hour=] a map scene with a hero
              portrait TEMPLATE FILE [w= h=]                      a unit as pages show it
              bench [count=]                                      what a busy place costs
              check                                               reads all data and reports every fault with file and line
            """);
        break;
}
return 0;
