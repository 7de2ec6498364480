namespace Vela.Client;

/// <summary>Where gear of a source god is shown from; the last is for what is only looked at.</summary>
public enum SourceGodOpenType { yuanGodBag, equip, order, orderMaterial, recast, recastEquip, rangTip }
