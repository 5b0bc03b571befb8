/*
 * Gives the outlines of a ground decal, which the template word "decal" reads by name.
 */
namespace Engine;

public enum Shape { Ring, Disc, Sector }
