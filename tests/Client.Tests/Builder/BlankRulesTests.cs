/*
 * Spoils one table cell at a time and checks that the build names the blank that would otherwise
 * show only in play. All cases share one small package: each replaces a piece of a table, builds,
 * expects a single report, and writes the sound text back for the next case.
 */
using ContentBuilder;
using Engine.Platform;

namespace Client.Tests.Builder;

public sealed class BlankRulesTests : IDisposable
{
    private readonly HeadlessHost _host = new();

    // A town, and a copy whose waves come by the clock.
    private readonly FixturePackage _package = new(
        ("tables/CopyMetaData.csv", "ID,mapType,copyType,firstAwardID\n1,1,0,\n2,5,504,20=1;21=1"),
        ("tables/ItemMetaData.csv", "ID,zhiYe\n20,1\n21,2"),
        ("tables/RoleMetaData.csv", "ID,schoolName\n1,Cook\n2,Smith"),
        ("tables/WaveMetaData.csv", "CopyID,ID,challageTime,nextID\n1,1,0,0\n2,1,30,2\n2,2,0,0"),
        ("tables/MonsterMetaData.csv", "ID,aiName\n7,\n8,MeleeAI"),
        ("tables/SkillMetaData.csv", "skillID,selectObject,attackDis\n1,1,\n2,2,0"),
        ("tables/DamageMetaData.csv", "damageID,DamagePercent\n1,0"),
        ("tables/QuestMetaData.csv", "ID,goal,receiver,radius\n1,2,,\n2,1,3,\n3,4,,6"),
        ("waves/1_1.json", """{"monsterPoints": [{"monsterDataId": 7}]}"""),
        ("waves/2_1.json", """{"monsterPoints": [{"monsterDataId": 8}]}"""));

    public void Dispose()
    {
        _package.Dispose();
        _host.Dispose();
    }

    [Fact]
    public void A_blank_cell_that_only_play_would_show_is_named()
    {
        (string Table, string Good, string Bad, string Cell)[] faults =
        [
            ("CopyMetaData", "5,504", "5,0", "3: copyType"),
            ("CopyMetaData", ";21=1", "", "3: firstAwardID"),
            ("WaveMetaData", "30", "0", "3: challageTime"),
            ("MonsterMetaData", "MeleeAI", "", "3: aiName"),
            ("SkillMetaData", "2,2,0", "2,,0", "3: selectObject"),
            ("SkillMetaData", "2,2,0", "2,2,", "3: attackDis"),
            ("DamageMetaData", "1,0", "1,", "2: DamagePercent"),
            ("QuestMetaData", "2,1,3,", "2,1,,", "3: receiver"),
            ("QuestMetaData", "3,4,,6", "3,4,,", "4: radius"),
        ];

        // The untouched tables must give no such report, or the single one expected below could be
        // an old one.
        Assert.Empty(BlankCells());
        Assert.All(faults, fault =>
        {
            string path = $"tables/{fault.Table}.csv", sound = File.ReadAllText(Path.Combine(_package.Content, path));
            // A cell need not be empty to count as blank: taking ";21=1" away leaves "20=1" in
            // firstAwardID, and the row is still reported.
            _package.Write(path, sound.Replace(fault.Good, fault.Bad));
            Assert.StartsWith($"{path}:{fault.Cell}: this needs a value", Assert.Single(BlankCells()));
            _package.Write(path, sound);
        });
    }

    /// <summary>
    /// Keeps the reports of missing values and drops the rest, so other problems of this tiny
    /// package do not disturb the count.
    /// </summary>
    private string[] BlankCells() => [.. _package.Build().Problems.Select(problem => problem.Message).Where(problem => problem.Contains("needs a value"))];
}
