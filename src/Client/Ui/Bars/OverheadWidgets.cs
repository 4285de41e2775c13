/*
 * Gathers the parts of one health bar's node tree into a record, so that the bar can use them
 * without searching again. Find walks the tree by fixed child names and takes the components it
 * needs, while its local function Has checks a step and reports a missing part. The record is made
 * only if nothing is missing, so code that holds one can rely on its parts having been found.
 */
using System.Diagnostics.CodeAnalysis;
using Engine.Ui;

namespace Client.Ui;

/// <summary>The parts of the template "EntityHealthBar".</summary>
internal sealed record OverheadWidgets(
    Slider Health, Text Name, Text Faction, Transform TitleTextContainer, Text TitleText, Transform RoseLeft, Transform RoseRight,
    Transform BuffContainer, Transform TitleContainer, Image QuestStatus, Transform PkContainer, Image PkImage,
    Transform FlagContainer, Text Flag)
{
    /// <summary>Null, and an error in the log, at the first part that is missing.</summary>
    public static OverheadWidgets? Find(Transform root)
    {
        // The chain stops at the first failure, and later steps use what earlier ones found, so a
        // child has to be checked before its components are asked for. The UiRect is checked but
        // not kept. The arguments of new follow the record's parameters by position; many share a
        // type, so two that are swapped would still compile.
        return Has(root.Find("Health"), "_healthTF is null. _transform:", out var healthTF)
            && Has(healthTF.GetComponent<Slider>(), "_healthBarSlider is null. _transform:", out var health)
            && Has(root.Find("NameText"), "nameTextTF is null. _transform:", out var nameTF)
            && Has(nameTF.GetComponent<Text>(), "_nameText is null. _transform:", out var name)
            && Has(root.Find("FactionText"), "factionTextTF is null. _transform:", out var factionTF)
            && Has(factionTF.GetComponent<Text>(), "_factionText is null. _transform:", out var faction)
            && Has(root.Find("TitleTextContainer"), "_titleTextContainerTF is null. _transform:", out var titleTexts)
            && Has(titleTexts.Find("TitleText"), "titleTextTF is null. _transform:", out var titleTF)
            && Has(titleTF.GetComponent<UiRect>(), "_titleTextRectTF is null. _transform:", out _)
            && Has(titleTF.GetComponent<Text>(), "_titleText is null. _transform:", out var title)
            && Has(titleTexts.Find("Rose1"), "_roseContainerTF is null. _transform:", out var left)
            && Has(titleTexts.Find("Rose2"), "_roseRightTF is null. _transform:", out var right)
            && Has(root.Find("BuffContainer"), "_buffContainerTF is null. _transform:", out var buffs)
            && Has(root.Find("TitleContainer"), "_titleContainerTF is null. _transform:", out var titles)
            && Has(root.Find("QuestStatus"), "questStatusTF is null. _transform:", out var questTF)
            && Has(questTF.GetComponent<Image>(), "_questStatusImage is null. _transform:", out var quest)
            && Has(root.Find("PKContainer"), "_pkContainerTF is null. _transform:", out var pk)
            && Has(pk.Find("PkImage"), "pkImageTF is null. _pkContainerTF:", out var pkImageTF, pk)
            && Has(pkImageTF.GetComponent<Image>(), "_pkImage is null. pkImageTF:", out var pkImage, pkImageTF)
            && Has(root.Find("FlagContainer"), "_flagContainerTF is null. _transform:", out var flags)
            && Has(flags.Find("Text"), "flagTextTF is null. _transform:", out var flagTF)
            && Has(flagTF.GetComponent<Text>(), "_flagText is null. _transform:", out var flag)
                ? new(health, name, faction, titleTexts, title, left, right, buffs, titles, quest, pk, pkImage, flags, flag)
                : null;

        // The message ends in the owner's name, which is the root's unless another is given, as
        // for PkImage under PKContainer.
        bool Has<T>(T? found, string error, [NotNullWhen(true)] out T? part, Transform? owner = null) where T : class
        {
            part = found;
            // Require.That runs only for a missing part, so no message is put together for one
            // that was found.
            return part is not null || Require.That(found, error + (owner ?? root).Name, out part);
        }
    }
}
